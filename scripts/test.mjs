/** `npm test`: installs what the tests need, then runs every check. */
import { installBrowser } from './chromium.mjs';
import { installPackages, run } from './install.mjs';

installPackages('all');
run('npm', ['run', '--silent', 'lint']);
run('npm', ['run', '--silent', 'typecheck']);
run('npm', ['run', '--silent', 'test:unit']);
installBrowser();
run('npm', ['run', '--silent', 'build']);
run('npm', ['run', '--silent', 'test:e2e']);
