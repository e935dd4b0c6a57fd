import type { Row } from '../kit/db';

export interface User extends Row {
  username: string;
  /** Without one the user can't sign in by password. */
  password: string | null;
  phone_number: string | null;
  role_id: string | null;
  is_blocked: boolean;
}
