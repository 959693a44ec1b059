/** The tenant's own settings. A built app must carry the same application id and secret. */
export const settings = {
  appId: process.env.TENANT_APP_ID || '7e55a1f000000001',
  appSecret: process.env.TENANT_APP_SECRET || '7e55a1f07e55a1f07e55a1f07e55a1f0',
  /** Without a wish for one: 8300 or the next free one. */
  port: process.env.TENANT_PORT === undefined ? undefined : Number(process.env.TENANT_PORT),
  /** It writes as the oldest servers do, see `dialect.ts`. */
  dialect: process.env.TENANT_DIALECT === '1',
  /** So many milliseconds late some operations answer: `800,mall.product.instantinfo,order.cart.count`. */
  late: (process.env.TENANT_LATE ?? '').split(','),
  /** The folder of the built app, or the address of a bundler that serves it. */
  app: process.env.TENANT_APP || '',
  /** `0.0.0.0` lets phones in the same network in. */
  host: process.env.TENANT_HOST || '127.0.0.1',
};
