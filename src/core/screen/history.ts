// The screens visited since the sign-in state last changed. Back buttons leave through the router only within these.
let visited: string[] = [];

const SIGN_IN_PATHS = ['/login', '/register', '/recovery', '/recover-username', '/oauth-callback'];

export function recordPathname(pathname: string) {
  const path = pathname.replace(/\/+$/, '') || '/';
  if (!SIGN_IN_PATHS.includes(path) && path !== visited.at(-1)) visited.push(path);
}

export const hasInAppHistory = () => visited.length > 1;

export function resetProvenance() {
  visited = [];
}
