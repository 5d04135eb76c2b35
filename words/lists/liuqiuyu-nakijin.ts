import { island, SOUNDS } from '../island';

export default island('今帰仁', SOUNDS);
