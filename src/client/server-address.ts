/** The server that runs rooms and accounts. */

/**
 * The one that the build names, or the one that this page came from. An installed copy's page comes from the
 * device itself, over HTTPS on the loopback host.
 */
export function gameServerAddress(): string | null {
  const setting = document.querySelector<HTMLMetaElement>('meta[name=game-server]')?.content;
  if (setting) return setting.replace(/\/$/, '');
  const { protocol, hostname, origin } = location;
  const isServed = protocol === 'http:' || (protocol === 'https:' && hostname !== 'localhost');
  return isServed ? origin : null;
}
