import { island, SOUNDS } from '../island';

export default island('奄美', SOUNDS);
