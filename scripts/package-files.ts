/** Writes the files of the web build that are made from the app's own data. */
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createHash } from 'node:crypto';
import { join, relative, sep } from 'node:path';
import { agreement } from '../src/account/legal/agreement';
import { standalonePage } from '../src/account/legal/document';
import { privacy } from '../src/account/legal/privacy';
import { androidPrivacy, webAppManifest } from '@/manifest';
import { settings } from '../server/settings';

const OUT = settings.webDir;

writeFileSync(`${OUT}/manifest.webmanifest`, JSON.stringify(webAppManifest));
writeFileSync(`${OUT}/androidPrivacy.json`, JSON.stringify(androidPrivacy));
writeFileSync(`${OUT}/static/agreement.html`, standalonePage(agreement));
writeFileSync(`${OUT}/static/privacy.html`, standalonePage(privacy));

const files = readdirSync(OUT, { recursive: true, withFileTypes: true })
  .filter((entry) => entry.isFile())
  .map((entry) => relative(OUT, join(entry.parentPath, entry.name)).split(sep).join('/'))
  .sort();

/** The app's own code and pictures are kept on the phone; all else is kept when first used. */
const OWN = /^(index\.html|assets\/[^/]*\.(js|css)|static\/.*\.(svg|png))$/;
const addresses = (paths: readonly string[]): string =>
  JSON.stringify(paths.map((path) => `/${path.replace(/^index\.html$/, '')}`));
const worker = readFileSync('scripts/service-worker.js', 'utf8');
const version = createHash('sha256').update(worker);
for (const path of files) version.update(path).update(readFileSync(join(OUT, path)));
writeFileSync(
  `${OUT}/sw.js`,
  worker
    .replace('__VERSION__', version.digest('hex').slice(0, 12))
    .replace('__FILES__', addresses(files.filter((path) => OWN.test(path))))
    .replace('__OTHERS__', addresses(files.filter((path) => !OWN.test(path)))),
);
