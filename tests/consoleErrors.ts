import { format } from 'node:util';

// A `console.error` fails its test. One that expects it takes it over with `jest.spyOn`, and checks what it was given.

const logged: Error[] = [];
const print = console.error;

console.error = (...parts) => {
  logged.push(new Error(`console.error: ${format(...parts)}`));
  print(...parts);
};

function failIfLogged() {
  const [first] = logged.splice(0);
  if (first) throw first;
}

afterEach(failIfLogged);
// A screen is taken down after that hook: what it logs then fails the next test, or the file.
afterAll(failIfLogged);
