/**
 * Why a call can be refused: the reasons that an answer names, each with its text for readers of
 * Chinese. An answer's `values` fill the braces. The app says the same in its user's language, so a
 * reason that was released keeps its name and its braces.
 */
export const REASONS = {
  // Any call
  badRequest: '请求格式错误',
  badInput: '参数错误: {field}',
  headerMissing: '缺少请求头 X-Requested-With',
  unknownAction: '未知操作',
  notFound: '未找到',
  badPath: '路径无效',
  tooLarge: '内容过大',
  tooOften: '操作过于频繁，请稍后再试',
  serverError: '服务器出错，请稍后再试',

  // Who calls
  sessionExpired: '登录已过期，请重新登录',
  signedInElsewhere: '账号已在其他设备登录',
  notAdministrator: '无权限访问',
  notOwnAccount: '无权操作其他账号',
  identityUnproven: '请先验证身份',

  // Captcha and codes
  captchaMissing: '请先完成图形验证码',
  captchaWrong: '验证码错误',
  /** The image is too old, or its answer has served. */
  captchaExpired: '图形验证码已失效，请重新输入',
  codeWrong: '验证码错误',
  codeExpired: '验证码已失效，请重新获取',
  codeTooManyWrong: '验证码错误次数过多，请重新获取',
  codeSentJustNow: '验证码发送过于频繁，请稍后再试',
  codeTooManySent: '今日验证码发送次数已达上限',
  /** Too many were sent to new people on this network, or typed wrongly there. */
  codeAgainIn: '此网络使用验证码过于频繁，请{minutes}分钟后再试',
  /** The whole system's messages of a day are used up. */
  smsUsedUp: '今日短信发送总量已达上限，请改用邮箱或明天再试',
  /** The operator has set up only the other way. */
  smsNotSetUp: '本站不发送短信，请使用邮箱',
  mailNotSetUp: '本站不发送邮件，请使用手机号',
  codeNotSent: '验证码发送失败，请稍后再试',
  /** In the SMS service's own words. */
  smsRefused: '{explanation}',

  // Signing in
  signInWrong: '账号或密码错误',
  passwordTooManyWrong: '密码错误次数过多，请15分钟后再试',
  /** Codes still open the account. */
  passwordLocked: '今日密码错误次数过多，请使用验证码登录',
  passwordTooCommon: '这个密码容易被猜中，请换一个，不要只用数字',
  passwordOnlyOnKnownDevice: '这个密码容易被猜中，不能在新设备上登录，请用验证码登录',
  addressUnchecked: '请先验证手机号或邮箱',
  /** In the administrator's own words. */
  banned: '{blacklistReason}',
  notActivated: '账号未启用',
  deletionPending: '您已申请注销账号，{daysRemaining}天后可以确认注销。继续登录将取消注销申请。',

  // Addresses, id and password
  addressMissing: '请输入手机号或邮箱',
  phoneMalformed: '手机号格式不正确',
  phoneTaken: '该手机号已绑定其他账号',
  emailMalformed: '邮箱格式不正确',
  emailTaken: '该邮箱已绑定其他账号',
  addressNotOwn: '该手机号或邮箱未绑定当前账号',
  lastWayIn: '请先绑定其他联系方式或设置密码，否则将无法登录',
  idMalformed: '用户ID格式不正确',
  idTaken: '该用户ID已被使用',
  idChangedLately: '用户ID每30天只能修改一次，下次可修改日期: {date}',
  currentPasswordWrong: '当前密码错误',
  passwordAlreadySet: '已设置过密码，请在账号设置中修改',
  deletionNotRequested: '请先申请注销账号',
  deletionTooEarly: '还需等待{daysRemaining}天才能注销',

  // Profile
  nicknameMissing: '昵称不能为空',
  nicknameSensitive: '昵称包含敏感词，请修改',
  bioSensitive: '简介包含敏感词，请修改',
  textSensitive: '内容包含敏感词，请修改',
  unknownLanguage: '未知语言',

  // Administration
  userNotFound: '用户不存在',
  notOnOneself: '不能对自己执行此操作',
  contactMissing: '请填写手机号或邮箱，否则该用户无法登录',

  // Reviewing
  alreadyReviewed: '已经审核过了',
  homeworkReplaced: '这份作业已不存在，学生可能重新提交了',

  // Recording
  projectMissing: '该语言项目已不存在，请重新选择',

  // Speech
  noVoice: '暂无这种语言的语音',
  speechFailed: '音频生成失败',

  // Converting and translating
  noConversionTable: '缺少这项转换所需的对照表',
  noTranslator: '本站未开通翻译服务',
  translationFailed: '翻译失败，请重试',

  // Files
  signInFirst: '请先登录',
  uploadPathBad: '上传路径无效',
  fileNameBad: '文件名无效',
  fileTooLarge: '文件过大',
  fileTypeUnsupported: '不支持的文件类型',
  svgMalformed: 'SVG格式错误',
  tooManyUploads: '今日上传次数已达上限',
} as const;

type Braces<Text> = Text extends `${string}{${infer Name}}${infer Rest}`
  ? Name | Braces<Rest>
  : never;

export type Reason = keyof typeof REASONS;

/** The values that fill the braces in a reason's text. */
export type ReasonValues<R extends Reason> = Record<Braces<(typeof REASONS)[R]>, string | number>;

/** The reasons whose text has no braces. */
export type PlainReason = {
  [R in Reason]: Braces<(typeof REASONS)[R]> extends never ? R : never;
}[Reason];

export const reasonText = (reason: Reason, values: Record<string, string | number> = {}): string =>
  REASONS[reason].replace(/\{(\w+)\}/g, (_, name: string) => String(values[name] ?? ''));
