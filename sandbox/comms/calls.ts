/*
 * Keeps calls in memory and moves each from ringing to active, rejected, missed or canceled, and
 * from active to ended. The HTTP routes and a timer change the status, and the sides hear of it
 * over the sockets they hold open. The same sockets carry connection frames from one side of a
 * live call to the other. Both halves meet in db.calls and db.callSockets.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout } from 'node:timers';
import type { Context, Hono } from 'hono';
import type { WSContext } from 'hono/ws';
import type { Auth } from '../account/auth';
import type { User } from '../account/user';
import type { Db } from '../kit/db';
import { invalid, notFound, Refusal } from '../kit/errors';
import type { AddSocket, Subject } from '../subject';

/**
 * A call that nobody answers within these 45 seconds turns to missed.
 */
const RING_MS = 45_000;

interface Party {
  id: string;
  title: string;
}

interface Call {
  id: string;
  status: 'ringing' | 'active' | 'ended' | 'rejected' | 'missed' | 'canceled';
  task_id: string | null;
  caller: Party;
  callee: Party;
}

declare module '../kit/db' {
  interface Db {
    calls: Call[];
    /** The open call sockets, each with its user's id. */
    callSockets: Map<WSContext, string>;
  }
}

/**
 * Missing name parts are skipped, so a user with just a surname gets no stray space, and one with
 * neither goes by the username. The call keeps this copy, so a later renaming doesn't reach it.
 */
const partyOf = ({ id, surname, name, username }: User): Party => ({
  id,
  title: [surname, name].filter(Boolean).join(' ') || String(username),
});

const isIn = ({ caller, callee }: Call, userId: string) => caller.id === userId || callee.id === userId;

/**
 * One user may hold several sockets, and each gets the frame. With none open, nothing is sent and
 * nothing waits for later.
 */
function tell(db: Db, party: Party, frame: object) {
  for (const [socket, userId] of db.callSockets) if (userId === party.id) socket.send(JSON.stringify(frame));
}

function addCalls(api: Hono, db: Db, auth: Auth) {
  // Both sides are told, the one who ended the call too. A canceled call goes out as call.ended,
  // though the call inside the frame still says canceled; a missed one goes out as call.missed.
  function end(call: Call, status: Call['status']) {
    call.status = status;
    const type = status === 'canceled' ? 'call.ended' : `call.${status}`;
    for (const party of [call.caller, call.callee]) tell(db, party, { type, call });
    return call;
  }

  function ownCall(c: Context) {
    const call = db.calls.find(({ id }) => id === c.req.param('id'));
    // Somebody else's call gets the same answer as an unknown id, so the answer doesn't tell that
    // it exists.
    if (!call || !isIn(call, auth.signedIn(c).id)) throw notFound();
    return call;
  }

  // Lets through the callee alone, and just while the call rings, so a second accept gets 409. The
  // caller is refused with 403 before the status is looked at.
  function ringingForUser(c: Context) {
    const call = ownCall(c);
    if (call.callee.id !== auth.signedIn(c).id) throw new Refusal(403, 'Это не входящий звонок');
    if (call.status === 'active') throw new Refusal(409, 'Звонок уже принят');
    if (call.status !== 'ringing') throw new Refusal(409, 'Звонок уже завершён');
    return call;
  }

  api.post('/organizations/:org/calls', async (c) => {
    const { callee_id, task_id = null } = await c.req.json();
    const caller = auth.signedIn(c);
    const callee = db.users.find(({ id, is_blocked }) => id === callee_id && !is_blocked);
    if (!callee) throw new Refusal(404, 'Сотрудник не найден');
    // This compares the records themselves, not their ids, so it counts on signedIn giving the
    // very object that db.users holds.
    if (callee === caller) throw invalid('Нельзя позвонить самому себе');

    const call: Call = {
      id: randomUUID(),
      status: 'ringing',
      task_id,
      caller: partyOf(caller),
      callee: partyOf(callee),
    };
    // New calls go to the front, so the list route gives the newest first and its limit cuts off
    // the oldest.
    db.calls.unshift(call);
    tell(db, call.callee, { type: 'call.invite', call });
    // The status is read when the timer fires, so a call that was answered or ended in the
    // meantime is left alone. Without unref a waiting timer would keep the process from exiting.
    setTimeout(() => call.status === 'ringing' && end(call, 'missed'), RING_MS).unref();
    return c.json(call, 201);
  });
  api.get('/organizations/:org/calls', (c) =>
    c.json(db.calls.filter((call) => isIn(call, auth.signedIn(c).id)).slice(0, Number(c.req.query('limit') ?? 50))),
  );
  // On one machine or one network the two sides find each other without a helper.
  api.get('/calls/ice', (c) => c.json({ ice_servers: [] }));
  api.get('/calls/:id', (c) => c.json(ownCall(c)));
  api.post('/calls/:id/accept', (c) => {
    const call = ringingForUser(c);
    call.status = 'active';
    // The callee who accepts gets the call in the response, so the frame goes to the caller.
    tell(db, call.caller, { type: 'call.accepted', call });
    return c.json(call);
  });
  api.post('/calls/:id/reject', (c) => c.json(end(ringingForUser(c), 'rejected')));
  api.post('/calls/:id/hangup', (c) => {
    const call = ownCall(c);
    // Canceling changes the status before the next test reads it, so just one of the two lines
    // acts. A call that is already over comes back unchanged, and nobody is told again.
    if (call.status === 'ringing') end(call, 'canceled');
    if (call.status === 'active') end(call, 'ended');
    return c.json(call);
  });
}

function addCallSocket(add: AddSocket, db: Db, auth: Auth) {
  /** Passes a description or a candidate on to the other side of its call. */
  function relay(from: string, frame: { type?: string; call_id?: string }) {
    const call = db.calls.find(({ id, status }) => id === frame.call_id && ['ringing', 'active'].includes(status));
    // A frame of another type, from a stranger or for a finished call is dropped without an
    // answer.
    if (!call || !isIn(call, from) || (frame.type !== 'call.sdp' && frame.type !== 'call.ice')) return;
    tell(db, call.caller.id === from ? call.callee : call.caller, frame);
  }

  // A browser can't add headers to a WebSocket request, so the token comes in the query. It must
  // belong to the user named in the path.
  add('/ws/call/:user', (c) => {
    const { id } = auth.byToken(c.req.query('token'));
    if (id !== c.req.param('user')) throw new Refusal(403, 'Недостаточно прав');
    return {
      onOpen(_, socket) {
        db.callSockets.set(socket, id);
        // In place of the push that the sandbox can't send to somebody who was away.
        const ringing = db.calls.find(({ status, callee }) => status === 'ringing' && callee.id === id);
        if (ringing) socket.send(JSON.stringify({ type: 'call.invite', call: ringing }));
      },
      onMessage: ({ data }) => relay(id, JSON.parse(String(data))),
      onClose: (_, socket) => db.callSockets.delete(socket),
    };
  });
}

export const callsSubject: Subject = {
  records: () => ({ calls: [], callSockets: new Map() }),
  routes: addCalls,
  sockets: addCallSocket,
};
