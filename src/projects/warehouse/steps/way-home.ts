import { page } from '../contracts/page-contracts';
import { flow } from './project-flow';

/** Every project signs out to the login page and comes home to the main page in the same way. */
export const Logout = flow(() => [page('Logout_1', '', { parent: '/' })]);
export const Main = flow(() => [page('Main_1', '')]);
