/*
 * Shapes of the sign-in request and its reply, and of warehouse and company rows. `session` is
 * optional, so a reply may come without a token.
 */
import type { Status } from './basics';

export interface LoginRequest {
  /** "ldap", or empty for the server's own accounts. */
  authType: string;
  username: string;
  password: string;
  customer?: string;
  vyxVersion?: string;
}

export interface LoginSession {
  client: string;
  token: string;
}

export interface LoginReply {
  code: Status;
  msg?: string;
  session?: LoginSession;
}

export interface WarehouseRow {
  code: string;
  name: string;
}

export interface CompanyRow {
  companyCode: string;
  companyName: string;
}
