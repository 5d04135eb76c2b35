/** All that a device may still have to send. Each outbox stands in the room of what it sends. */
import './recording/waiting';

export { sendWhenPossible } from './session/outbox';
