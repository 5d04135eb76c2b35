import { island, SOUNDS } from '../island';

export default island('与論', SOUNDS);
