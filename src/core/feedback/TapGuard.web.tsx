import { type PropsWithChildren, useEffect } from 'react';
import { DOUBLE_TAP_MS, DOUBLE_TAP_REACH } from './doubleTap';

/** What the two keys press. Enter in a field sends its form. */
const PRESSED_BY: Record<string, string> = {
  Enter: ':not(textarea)',
  ' ': 'button, [role=button], [role=checkbox], [role=radio]',
};

/** Unseen patches over the places of the last taps, above all sheets. */
let covers: HTMLElement[] = [];
let isMouse = true;
let isSecondTouch = false;
let lastKey: KeyboardEvent | undefined;

export function allowNextTap() {
  covers.pop()?.remove();
  lastKey = undefined;
}

/** A mouse's second click hits the patch. A finger goes through it, so that it may scroll, and loses only its click. */
function coverTap({ target, detail, clientX, clientY }: MouseEvent) {
  // A click without a count is a key's. In a field a double click selects a word.
  if (detail === 0 || !(target instanceof Element) || target.matches('input, textarea, [data-tap-guard]')) return;
  // So it does in a plain text, which no press is meant for.
  if (target.matches('[dir]') && !target.closest('button, a, [tabindex="0"], [role=button]')) return;
  const cover = document.createElement('div');
  cover.dataset.tapGuard = '';
  cover.style.cssText = `position: fixed; z-index: 2147483647; pointer-events: ${isMouse ? 'auto' : 'none'};
    left: ${clientX - DOUBLE_TAP_REACH}px; top: ${clientY - DOUBLE_TAP_REACH}px;
    width: ${2 * DOUBLE_TAP_REACH}px; height: ${2 * DOUBLE_TAP_REACH}px`;
  // The focus stays where the first tap has put it.
  cover.addEventListener('mousedown', (event) => event.preventDefault());
  // The wheel is meant for the list beneath.
  cover.addEventListener('wheel', () => cover.remove());
  document.body.append(cover);
  covers = [...covers.filter(({ isConnected }) => isConnected), cover];
  lastKey = undefined;
  setTimeout(() => cover.remove(), DOUBLE_TAP_MS);
}

/** What counts is when the finger comes down: it may lift long after the patch is gone. */
function notePointer({ pointerType, clientX: x, clientY: y }: PointerEvent) {
  isMouse = pointerType === 'mouse';
  const places = covers.filter(({ isConnected }) => isConnected).map((cover) => cover.getBoundingClientRect());
  isSecondTouch = !isMouse && places.some((at) => x >= at.left && x <= at.right && y >= at.top && y <= at.bottom);
}

function dropSecondTouch(event: MouseEvent) {
  if (!isSecondTouch || event.detail === 0) return;
  if (event.type === 'click') isSecondTouch = false;
  event.preventDefault();
  event.stopImmediatePropagation();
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
    document.addEventListener('pointerdown', notePointer, options);
    document.addEventListener('mousedown', dropSecondTouch, options);
    document.addEventListener('click', dropSecondTouch, options);
    document.addEventListener('click', coverTap, options);
    document.addEventListener('keydown', dropSecondKey, options);
    document.addEventListener('input', forgetKey, options);
    return () => ending.abort();
  }, []);
  return children;
}
