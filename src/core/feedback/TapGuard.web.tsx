import { type PropsWithChildren, useEffect } from 'react';
import { DOUBLE_TAP_MS, DOUBLE_TAP_REACH } from './doubleTap';

/** What the two keys press. Enter in a field sends its form. */
const PRESSED_BY: Record<string, string> = {
  Enter: ':not(textarea)',
  ' ': 'button, [role=button], [role=checkbox], [role=radio]',
};

let lastCover: HTMLElement | undefined;
let lastKey: KeyboardEvent | undefined;

export function allowNextTap() {
  lastCover?.remove();
  lastKey = undefined;
}

/** Lays an unseen patch over the place of a tap, above all sheets: the second tap hits that. */
function coverTap({ target, detail, clientX, clientY }: MouseEvent) {
  // A click without a count is a key's. In a field a double click selects a word.
  if (detail === 0 || !(target instanceof Element) || target.matches('input, textarea, [data-tap-guard]')) return;
  // So it does in a plain text, which no press is meant for.
  if (target.matches('[dir]') && !target.closest('button, a, [tabindex="0"], [role=alert], [role=button]')) return;
  const cover = document.createElement('div');
  cover.dataset.tapGuard = '';
  cover.style.cssText = `position: fixed; z-index: 2147483647; touch-action: manipulation;
    left: ${clientX - DOUBLE_TAP_REACH}px; top: ${clientY - DOUBLE_TAP_REACH}px;
    width: ${2 * DOUBLE_TAP_REACH}px; height: ${2 * DOUBLE_TAP_REACH}px; -webkit-tap-highlight-color: transparent`;
  // The focus stays where the first tap has put it.
  cover.addEventListener('mousedown', (event) => event.preventDefault());
  document.body.append(cover);
  lastCover = cover;
  lastKey = undefined;
  setTimeout(() => cover.remove(), DOUBLE_TAP_MS);
}

/** A key that is struck twice or held down presses once as well: it would open a form, send it, and open it again. */
function dropSecondKey(event: KeyboardEvent) {
  const { key, target, repeat, timeStamp } = event;
  const presses = PRESSED_BY[key];
  const isSecond = repeat || (lastKey?.key === key && timeStamp - lastKey.timeStamp < DOUBLE_TAP_MS);
  if (isSecond && presses && target instanceof Element && target.matches(presses)) {
    event.preventDefault();
    event.stopPropagation();
  } else lastKey = event;
}

function forgetKey() {
  lastKey = undefined;
}

export function TapGuard({ children }: PropsWithChildren) {
  useEffect(() => {
    const ending = new AbortController();
    const options = { capture: true, signal: ending.signal };
    document.addEventListener('click', coverTap, options);
    document.addEventListener('keydown', dropSecondKey, options);
    document.addEventListener('input', forgetKey, options);
    return () => ending.abort();
  }, []);
  return children;
}
