/**
 * Loads all outboxes, so that whatever a device still has to send is sent. Each lies in the folder
 * of the feature that fills it.
 */
import './account/interfaceLanguage';
import './account/studyLanguage';
import './levels/passedLevels';
import './making/workFile';
import './recording/deletions';
import './recording/waiting';
import './session/signOuts';
import './support/ownMessages';

export { sendWhenPossible } from './session/rounds';
