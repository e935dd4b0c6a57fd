/** What is wrong with a password that is set by the link of a letter; of several faults the first. */
export function newPasswordFault(password: string, repeated: string): string | undefined {
  if (password.length < 6) return 'Пароль — минимум 6 символов';
  if (!/[A-Za-z]/.test(password) || !/[0-9]/.test(password)) return 'Пароль должен содержать буквы и цифры';
  if (/[^A-Za-z0-9]/.test(password)) return 'В пароле допустимы только латинские буквы и цифры';
  if (repeated !== password) return 'Пароли не совпадают';
  return undefined;
}
