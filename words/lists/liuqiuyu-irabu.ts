import { island, SOUNDS } from '../island';

export default island('伊良部', SOUNDS);
