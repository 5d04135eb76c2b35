/*
 * Merges the actions of three modules into one object; should names collide, the last spread wins.
 */
import { administrationActions } from './administration';
import { projectActions } from './projects';
import { recordingActions } from './recordings';

export const languageRecordService = {
  ...projectActions,
  ...recordingActions,
  ...administrationActions,
};
