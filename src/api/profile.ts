/*
 * Writes a user's own record and photo to the server under `users/<id>`. Both calls pass their
 * reply through `asNothing`, so callers get no updated `Profile` from them.
 */
import type { LocalFile } from '@/core/files';
import { api } from '@/core/http';
import { path } from '@/core/path';
import { asNothing } from '@/core/reply';
import type { CurrentUser } from '@/core/session';
import { upload } from './upload';

/** The user's own record, as `getMe` answers it. */
export interface Profile extends CurrentUser {
  phone_number?: string | null;
  email?: string | null;
}

/** What users change of their own record. */
export interface ProfileBody {
  /**
   * No key is optional: start from the whole record, and give null where a value is absent.
   */
  surname: string | null;
  name: string | null;
  patronymic: string | null;
  phone_number: string | null;
  email: string | null;
}

export const updateProfile = (userId: string | number, profile: ProfileBody) =>
  api.patch(path`users/${userId}`, profile).then(asNothing);

export const uploadProfilePhoto = (userId: string | number, photo: LocalFile) =>
  upload(path`users/${userId}/image`, photo).then(asNothing);
