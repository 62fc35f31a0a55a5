import { startDemoServer } from './server';
import { operators } from './warehouse/people';

const { url } = await startDemoServer({ port: 4200 }).catch(error => {
  // Something else has the usual port: any other will do.
  if (error.code === 'EADDRINUSE') return startDemoServer();
  throw error;
});

// The first visitor finds the terminal read and packed.
await fetch(url);

const logins = operators.map(
  ({ loginName, password, warehouses }) =>
    `  ${loginName.padEnd(10)} password ${password}   ${warehouses.length === 1 ? 'one warehouse' : `${warehouses.length} warehouses`}`,
);

console.log(`
The terminal is ready:

  ${url}/phone/    on a hand-held with a label printer
  ${url}/          in a plain browser

Sign in as

${logins.join('\n')}
`);
