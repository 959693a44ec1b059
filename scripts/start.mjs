// Starts everything that the app needs on this machine and prints its address. `--phones` lets phones in the same
// network in.
import { networkInterfaces } from 'node:os';
import { build, endWithNpm, install, startTenant, stop } from './lib.mjs';

endWithNpm();
await install();
const folder = await build().catch((error) => stop(error.message));
const phones = process.argv.includes('--phones');
const { port, url } = await startTenant({ TENANT_APP: folder, ...(phones && { TENANT_HOST: '0.0.0.0' }) });
const outside = Object.values(networkInterfaces())
  .flat()
  .find((one) => one?.family === 'IPv4' && !one.internal);
console.log(`Tessaly: ${phones && outside ? `http://${outside.address}:${port}` : url}`);
