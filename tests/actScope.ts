import React from 'react';

// Screens are tested against a running sandbox and real timers. A reply, a toast's end or a list's next batch of rows
// lands when it will: also between two steps of a test, or after its last one. React would call each of these a forgotten
// `act`, or not, by the luck of the moment. So it expects `act` only while one is under way, and draws all else by its
// own scheduler, as it does in the app and during every `findBy…`.

// The testing library sets this flag too, but lowers it a turn before an awaited `act` has ended: only React knows.
const internals = Reflect.get(React, '__CLIENT_INTERNALS_DO_NOT_USE_OR_WARN_USERS_THEY_CANNOT_UPGRADE');
Object.defineProperty(globalThis, 'IS_REACT_ACT_ENVIRONMENT', {
  configurable: true,
  get: () => internals.actQueue !== null,
  set: () => {},
});
