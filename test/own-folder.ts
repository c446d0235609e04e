/** All temporary folders of a test run lie in one, which goes with it. */
import { chmodSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

export default function ownFolder(): () => void {
  const folder = mkdtempSync(join(tmpdir(), 'tests-'));
  // Programs that the tests start as another user have folders of their own in it.
  chmodSync(folder, 0o755);
  process.env.TMPDIR = folder;
  return () => rmSync(folder, { recursive: true, force: true, maxRetries: 10 });
}
