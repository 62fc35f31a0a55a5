/*
 * Gives out a client id and a token at sign-in and checks later requests against them. `signIn`
 * files the login in `byToken`; `of` finds it there by the `x-token` header and compares user,
 * client and signature before it returns the login. The logins live in memory alone, so a restart
 * ends them as `expireAll` does.
 */
import { randomUUID } from 'node:crypto';
import { deployment } from '@core/state/deployment';
import type { LoginReply, LoginRequest } from '@projects/warehouse/records';
import { headerText } from '@projects/warehouse/client/request-headers';
import { signRequest } from '@projects/warehouse/client/signing';
import type { DemoRequest } from '../http';
import { refuse } from './refusal';
import { customers, operators, type Operator } from './people';

export interface Login {
  operator: Operator;
  /** The customer whose records the operator works on. */
  customer: string;
  client: string;
}

/** Who is signed in, and whether a request is really theirs. */
export class Logins {
  private readonly byToken = new Map<string, Login>();

  signIn({ authType, username, password, customer = '' }: LoginRequest): LoginReply {
    const operator = operators.find(({ loginName }) => loginName === username);
    if (!operator || operator.password !== password || !['ldap', ''].includes(authType)) {
      return { code: 1, msg: 'Wrong login name or password' };
    }
    // A sign-in that names no customer ends here too.
    if (!customers.some(({ id }) => id === customer)) return { code: 1, msg: `Unknown customer ${customer}` };
    const [client, token] = [randomUUID(), randomUUID()];
    // A second sign-in adds another token; the earlier one stays valid.
    this.byToken.set(token, { operator, customer, client });
    return { code: 0, session: { client, token } };
  }

  /** The login behind a signed request. Signed is what the path says, however its address spells it. */
  of({ path, headers }: DemoRequest, signedPath = decodeURIComponent(path)): Login {
    const token = String(headers['x-token']);
    const login = this.byToken.get(token) ?? refuse('登录超时，请重新登录');
    // The token alone is not enough: user and client must be those it was given to.
    if (headerText(login.operator.loginName) !== headers['x-user'] || login.client !== headers['x-client']) {
      refuse('This login belongs to somebody else');
    }
    // The signature covers path, time and token, so one made for another path does not fit.
    if (headers['x-v'] !== signRequest(deployment.signingKey, signedPath, String(headers['x-t']), token)) {
      refuse('The signature does not fit the request');
    }
    return login;
  }

  expireAll(): void {
    this.byToken.clear();
  }
}
