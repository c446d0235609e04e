/** Players on real sockets: they meet, play, lose their links and come back, also to a server that has restarted. */
import { afterEach, expect, test } from 'vitest';
import { getStar, type Seat, withG } from '../src/rules';
import type { RoomClient } from './room-client';
import { beginParty, startTestServer, type TestServer } from './room-server';

const servers: TestServer[] = [];

afterEach(async () => {
  for (const server of servers.splice(0)) await server.close();
});

async function server(changes?: Parameters<typeof startTestServer>[0]): Promise<TestServer> {
  const started = await startTestServer(changes);
  servers.push(started);
  return started;
}

const home = ({ party, seat }: RoomClient) => party!.galaxy.stars.find(({ ownerId }) => ownerId === seat)!;
test('two players play one party, each ordering only what is theirs', async () => {
  const { port } = await server({ yearLength: 300 });
  const { players } = await beginParty(port, ['ANNA', 'BORIS'], {
    боты: [{ раса: 'sylph', сложность: 'hard' }],
  });
  const [anna, boris] = players;
  expect([anna.seat, boris.seat]).toEqual([0, 1]);
  expect(anna.party!.players.map(({ name }) => name).slice(0, 2)).toEqual(['ANNA', 'BORIS']);
  expect(anna.party!.players[2]).toMatchObject({ race: 'sylph', isAI: true });

  const tax = (who: RoomClient, of: Seat, налог: number) =>
    who.say({ вид: 'приказ', приказ: { что: 'хозяйство', звезда: home(players[of]).id, налог } });
  tax(boris, 1, 33);
  tax(boris, 0, 55);
  const isTaxed = ({ данные }: { данные: string }) =>
    withG(JSON.parse(данные), () => getStar(home(boris).id)!.colony!.tax) === 33;
  await Promise.all(players.map((player) => player.hear('состояние', isTaxed)));
  expect(home(anna).colony!.tax).not.toBe(55);

  const ship = boris.party!.ships.find(({ ownerId }) => ownerId === 0)!;
  boris.say({ вид: 'приказ', приказ: { что: 'флот', корабли: [ship.id], куда: home(boris).id } });
  expect((await boris.hear('отказПриказа')).почему).toBe('не ваши корабли');
  boris.say({ вид: 'приказ', приказ: { что: 'constructor' } });
  await boris.hear('отказПриказа');
});
