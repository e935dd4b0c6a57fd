import { type PropsWithChildren, useEffect } from 'react';
import { DOUBLE_TAP_MS, DOUBLE_TAP_REACH, isDropped, keepTap, REST_MS, type TapKind } from './doubleTap';

/** What the two keys press. Enter in a field sends its form. */
const PRESSED_BY: Record<string, string> = {
  Enter: ':not(textarea)',
  ' ': 'button, [role=button], [role=checkbox], [role=radio]',
};

export const tapsFreely = { dataSet: { tap: 'free' } };
export const tapsOnce = { dataSet: { tap: 'once' } };

const FIELD = 'input, textarea';
const CONTROL = `[data-tap], button, a, [tabindex="0"], [role=button]`;

function kindOf(element: Element): TapKind {
  if (element.matches(FIELD)) return 'field';
  const said = element.closest(CONTROL)?.getAttribute('data-tap');
  return said === 'free' || said === 'once' ? said : 'change';
}

const touchOf = ({ clientX: x, clientY: y }: MouseEvent) => ({ x, y, at: downAt });

/** What counts is when the finger comes down, however long it stays. */
let downAt = 0;
let isMouse = true;
let isSecondTouch = false;
let lastKey: KeyboardEvent | undefined;

function noteTap(event: MouseEvent) {
  const { target, detail } = event;
  // A click without a count is a key's. In a field a double click selects a word.
  if (detail === 0 || !(target instanceof Element) || target.matches(`${FIELD}, [data-tap-guard]`)) return;
  // So it does in a plain text, which no press is meant for.
  if (target.matches('[dir]') && !target.closest(CONTROL)) return;
  holdPlace(event, target);
}

/** A button that is off gets no click, but whoever taps on it while a change runs isn't resting. */
function noteTapInVain(event: PointerEvent) {
  const { target } = event;
  if (target instanceof Element && target.closest(':disabled')) holdPlace(event, target);
}

function holdPlace(event: MouseEvent, target: Element) {
  keepTap(touchOf(event), kindOf(target));
  lastKey = undefined;
  if (isMouse) coverPlace(event);
}

/** An unseen patch above all sheets takes a mouse's next click, and hands it on where it may count. */
function coverPlace({ clientX, clientY }: MouseEvent) {
  const cover = document.createElement('div');
  cover.dataset.tapGuard = '';
  cover.style.cssText = `position: fixed; z-index: 2147483647;
    left: ${clientX - DOUBLE_TAP_REACH}px; top: ${clientY - DOUBLE_TAP_REACH}px;
    width: ${2 * DOUBLE_TAP_REACH}px; height: ${2 * DOUBLE_TAP_REACH}px`;
  let end: ReturnType<typeof setTimeout>;
  const stay = () => {
    clearTimeout(end);
    end = setTimeout(() => cover.remove(), REST_MS);
  };
  cover.addEventListener('mousedown', (event) => {
    // The focus stays where the first tap has put it.
    event.preventDefault();
    // A press that begins on the patch has to end on it, or it would click nothing.
    stay();
  });
  cover.addEventListener('click', handOn);
  // The wheel is meant for the list beneath.
  cover.addEventListener('wheel', () => cover.remove());
  document.body.append(cover);
  // Its time, too, runs from when the press has been carried out.
  setTimeout(stay);
}

function handOn(event: MouseEvent) {
  const beneath = document
    .elementsFromPoint(event.clientX, event.clientY)
    .find((element) => !element.matches('[data-tap-guard]'));
  if (!beneath || isDropped(touchOf(event), kindOf(beneath))) return coverPlace(event);
  const control = beneath.closest(`${FIELD}, ${CONTROL}`);
  if (control instanceof HTMLElement) control.focus();
  beneath.dispatchEvent(new MouseEvent('click', event));
}

/** A finger's second tap loses only its click, so that it may scroll. */
function notePointer(event: PointerEvent) {
  downAt = event.timeStamp;
  isMouse = event.pointerType === 'mouse';
  isSecondTouch = !isMouse && event.target instanceof Element && isDropped(touchOf(event), kindOf(event.target));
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
  if (!(target instanceof Element)) return;
  const isAgain = lastKey?.key === key && timeStamp - lastKey.timeStamp < DOUBLE_TAP_MS;
  // An arrow that turns a page, or a chip that is taken back.
  const isTurning = target === lastKey?.target && target.matches('[data-tap=free]');
  const presses = PRESSED_BY[key];
  if ((repeat || (isAgain && !isTurning)) && presses && target.matches(presses)) {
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
    document.addEventListener('click', noteTap, options);
    document.addEventListener('pointerup', noteTapInVain, options);
    document.addEventListener('keydown', dropSecondKey, options);
    document.addEventListener('input', forgetKey, options);
    return () => ending.abort();
  }, []);
  return children;
}
