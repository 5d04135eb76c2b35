import type { CloudFunction } from '../dispatch';
import { broadcastService } from './broadcastService';
import { circleService } from './circleService';
import { customerService } from './customerService';
import { feedbackService } from './feedbackService';
import { hanziToXiaoerjing } from './hanziToXiaoerjing';
import { homeworkService } from './homeworkService';
import { languageRecordService } from './languageRecordService';
import { getUserLevelProgress, saveLevelProgress } from './levelProgress';
import { newsService } from './newsService';
import { refreshToken } from './refreshToken';
import { hannomTTS, huyuTTS, yueyuTTS, zangyuTTS } from './speech';
import { translate, translatedLanguages } from './translate';
import { updateWordMapping } from './updateWordMapping';
import { uploadSvg } from './uploadSvg';
import { userService } from './userService';
import { sendEmailCode, sendSmsCode, verifyEmailCode, verifySmsCode } from './verificationCodes';
import { vocabService } from './vocabService';
import { writeService } from './writeService';

/** The cloud functions by the names that the app calls. */
export const functions = {
  broadcastService,
  circleService,
  customerService,
  feedbackService,
  getUserLevelProgress,
  hannomTTS,
  hanziToXiaoerjing,
  homeworkService,
  huyuTTS,
  languageRecordService,
  newsService,
  refreshToken,
  saveLevelProgress,
  sendEmailCode,
  sendSmsCode,
  translate,
  translatedLanguages,
  updateWordMapping,
  uploadSvg,
  userService,
  verifyEmailCode,
  verifySmsCode,
  vocabService,
  writeService,
  yueyuTTS,
  zangyuTTS,
} satisfies Record<string, CloudFunction>;

/** What the app may call, with the data that each action takes and gives. */
export type Functions = typeof functions;
