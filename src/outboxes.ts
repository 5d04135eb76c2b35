/** All that a device may still have to send. Each outbox stands in the room of what it sends. */
import './account/interfaceLanguage';
import './account/studyLanguage';
import './levels/passedLevels';
import './making/workFile';
import './recording/deletions';
import './recording/waiting';
import './session/signOuts';
import './support/ownMessages';

export { sendWhenPossible } from './session/rounds';
