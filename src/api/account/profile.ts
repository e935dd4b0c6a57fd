/*
 * Reads and changes a user's own record and uploads the photo. A change made offline waits in a
 * queue, and `getProfile` lays such changes over the server's reply, so users see what they
 * entered before it is sent.
 */
import { upload } from '@/api/common/upload';
import type { LocalFile } from '@/core/files/files';
import { withChangesAt } from '@/core/queue/waitingRecords';
import { api } from '@/core/server/http';
import { path } from '@/core/server/path';
import { asNothing, asRecord } from '@/core/server/reply';
import type { CurrentUser } from '@/core/session/session';

/** The user's own record. */
export interface Profile extends CurrentUser {
  phone_number?: string | null;
  email?: string | null;
}

/** What users change of their own record. */
interface ProfileBody {
  surname: string | null;
  name: string | null;
  patronymic: string | null;
  phone_number: string | null;
  email: string | null;
}

/**
 * Waiting changes are found by the path they were written to. `getProfile` and `updateProfile`
 * must therefore build the same one, or an edit made offline would not show.
 */
const address = (userId: string | number) => path`users/${userId}`;

/** With the user's changes that still wait for a connection. */
export const getProfile = () =>
  api.get<Profile>('users/me', { amend: (me: Profile) => withChangesAt(address(me.id), me) }).then(asRecord);

export const updateProfile = (userId: string | number, profile: ProfileBody) =>
  api.patch(address(userId), profile, { waits: 'Пользователь' }).then(asNothing);

export const uploadProfilePhoto = (userId: string | number, photo: LocalFile) =>
  upload(path`users/${userId}/image`, photo).then(asNothing);
