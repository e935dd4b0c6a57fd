// Only for browsers: a phone hands its back key to the topmost layer by itself.

const { navigation } = window;

/** Lies under the first screen, so that "back" over a layer of that screen stays in the app. */
const FLOOR = 'floor';

const isOnFloor = () => history.state === FLOOR;
const position = () => navigation.currentEntry?.index ?? 0;

const leaveFloor = () => {
  if (isOnFloor()) history.forward();
};

/**
 * "Back" over an open layer closes the topmost one. The browser has left the entry by the time it says so: it is sent
 * there again before the router hears of it, and its history stays as it was.
 */
export function closeLayersByBack() {
  // Older browsers don't tell where they are in their history: there "back" leaves the screen.
  if (!navigation) return;
  leaveFloor();
  // Only an entry that is new has no state. A tab that begins with the app has nothing to go back to.
  if (history.state === null && history.length > 1) {
    history.replaceState(FLOOR, '');
    history.pushState({}, '');
  }
  addEventListener('pageshow', leaveFloor);

  let before = position();
  let returnTo: number | undefined;
  navigation.addEventListener('currententrychange', ({ from }) => {
    before = from.index;
  });
  const follow = (event: PopStateEvent) => {
    const isBack = position() < before;
    if (returnTo === undefined && isBack && document.querySelector('[role=dialog]')) returnTo = before;
    if (returnTo !== undefined) {
      event.stopImmediatePropagation();
      if (position() !== returnTo) {
        history.go(returnTo - position());
        return;
      }
      returnTo = undefined;
      // react-native-web closes the topmost layer by it.
      document.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape' }));
    } else if (isBack && isOnFloor()) {
      event.stopImmediatePropagation();
      history.back();
    }
  };
  // Before the router's own listener.
  addEventListener('popstate', follow, { capture: true });
}
