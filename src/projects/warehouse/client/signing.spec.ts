/*
 * Pins `signRequest` to known results for two paths; key, time and token stay the same, and
 * signatures have 17 characters.
 */
import { signRequest } from './signing';

describe('the signature of a request', () => {
  it.each([
    ['/wms/vk/checkIn/getReceiptDetail/15', 'XOFs9xRHOJQfgjNjb'],
    ['/api/quickFind', 'CZ8dHpPCm4lpqDKh0'],
  ])('is the one that the warehouse server expects for %s', (path, signature) => {
    expect(signRequest('demo-key', path, '1700000000000', 't-1')).toBe(signature);
  });
});
