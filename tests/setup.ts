/** Journeys run on the production build of the sources as they are now. */
export default async function setup(): Promise<void> {
  const { build } = await import('../scripts/lib.mjs');
  process.env.TENANT_APP ||= await build();
}
