import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import type { PropsWithChildren, ReactElement } from 'react';
import { ShownContext } from '@/core/screen/shown';
import { draw, settle } from './draw';
import { type Params, router, useTestRoute } from './router';
import { freshApp, OWNER } from './sandbox';

// Importing this file, before any screen, puts the stand-ins in place: a test needs no `jest.mock` of its own for them.
jest.mock('expo-router', () => jest.requireActual('./router'));
jest.mock('@/features/shell/PageShell', () => jest.requireActual('./router'));

export { router };
export type Server = Awaited<ReturnType<typeof freshApp>>;

interface Opening {
  /** Those of the address: its path and its query. */
  params?: Params;
  /** The owner unless given; null for somebody who isn't signed in. */
  user?: Parameters<typeof freshApp>[0] | null;
  /** Runs before the screen is drawn: adds records, plans faults. */
  prepare?: (server: Server) => unknown;
}

function Place({ children }: PropsWithChildren) {
  return <ShownContext value={useTestRoute((route) => route.shown)}>{children}</ShownContext>;
}

/** Draws a screen against a fresh sandbox, and gives that. What the screen reads is then awaited with `findBy…`. */
export async function open(view: ReactElement, { params = {}, user = OWNER, prepare }: Opening = {}) {
  const server = await freshApp(user ?? undefined);
  for (const step of Object.values(router)) step.mockClear();
  useTestRoute.setState({ params, shown: true });
  await prepare?.(server);
  draw(<Place>{view}</Place>);
  await settle();
  return server;
}

/** The user leaves the screen and opens it anew. */
export async function reopen(view: ReactElement) {
  screen.unmount();
  draw(<Place>{view}</Place>);
  await settle();
}

type Name = string | RegExp;

export const button = (name: Name) => screen.getByRole('button', { name });

/** Waits until a text shows. */
export const see = (text: Name) => screen.findAllByText(text);

/** Waits until a text is gone. */
export const gone = (text: Name) => waitFor(() => expect(screen.queryAllByText(text)).toHaveLength(0));

/** Waits until the control is there and switched on, and presses it. */
export async function press(name: Name, role = 'button') {
  const control = await screen.findByRole(role, { name, disabled: false });
  await settle(() => fireEvent.press(control));
}

/** Waits for the field, and types the text in place of what it holds. */
export async function fill(label: Name, text: string) {
  fireEvent.changeText(await screen.findByLabelText(label), text);
}

/** Waits for a call such as "POST organizations/1/materials", and gives the JSON body of the last one. */
export async function sentBody(server: Server, match: string) {
  await waitFor(() => expect(server.sent(match)).not.toHaveLength(0));
  return JSON.parse(server.sent(match).at(-1)?.body || 'null');
}

/** The addresses that the screen has opened over itself, oldest first. */
export const pushed = () => router.push.mock.calls.map(([address]) => address);

/** The address of the open screen gets other parameters. */
export const setParams = (params: Params) => act(() => useTestRoute.setState({ params }));

/** Another screen covers the open one; the user comes back to it. */
export const cover = () => settle(() => useTestRoute.setState({ shown: false }));
export const uncover = () => settle(() => useTestRoute.setState({ shown: true }));
