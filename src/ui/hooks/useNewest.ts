import { useLayoutEffect, useRef, useState } from 'react';

/** One function for good that calls the newest handler: those who are handed it aren't drawn anew with each of them. */
export function useNewest<Given extends unknown[], Result>(handler: (...given: Given) => Result) {
  const newest = useRef(handler);
  useLayoutEffect(() => {
    newest.current = handler;
  });
  const [call] = useState(
    () =>
      (...given: Given) =>
        newest.current(...given),
  );
  return call;
}
