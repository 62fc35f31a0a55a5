/*
 * Starts the demo server on port 4200, asks it for its root page once, then prints the addresses
 * to open and the logins that `operators` holds.
 */
import { startDemoServer } from './server';
import { operators } from './warehouse/people';

const { url, fullMenuUrl } = await startDemoServer({ port: 4200 });

// The first visitor finds the terminal read and packed.
await fetch(url);

/**
 * An operator with W1 alone reads "one warehouse", one with W1 and W2 reads "2 warehouses".
 */
const logins = operators.map(
  ({ loginName, password, warehouses }) =>
    `  ${loginName.padEnd(10)} password ${password}   ${warehouses.length === 1 ? 'one warehouse' : `${warehouses.length} warehouses`}`,
);

console.log(`
The terminal is ready:

  ${url}/phone/    on a hand-held with a label printer
  ${fullMenuUrl}/phone/    the same with the work by tasks and carts on its menu
  ${url}/          in a plain browser

Sign in as

${logins.join('\n')}
`);
