/** The package's declaration: what the phone platforms and the web app manifest are made from. */
export const manifest = {
  name: 'Tarmelo',
  description:
    'Tarmelo是一款文字语言查询工具APP，专注于古文字查询和传承。提供女书、东巴文、水书、西夏文、甲骨文等多种古文字的体验，包括字符查阅、词典查询、文字转换等功能。让传统文化在现代科技中焕发新生。',
  versionName: '1.1.5',
  versionCode: 115,
  facilities: ['Audio', 'Record', 'Camera', 'Push'],
  /** Milliseconds; large dictionaries take that long. */
  networkTimeout: 60_000,
  /** How a phone shell frames the app. */
  shell: {
    statusBar: { background: '#ffffff', content: 'dark', immersive: true },
    safeArea: { background: '#ffffff', bottomInset: true },
    splash: { closes: 'first page', waitingIndicator: true },
    swipeBack: 'close page',
    inlineMedia: true,
    locale: { preferred: 'auto', fallback: 'zh-Hans' },
    push: { version: '2', offline: false },
  },
  android: {
    targetSdkVersion: 33,
    contentRating: '3+',
    declarations: [
      'android.permission.CHANGE_NETWORK_STATE',
      'android.permission.MOUNT_UNMOUNT_FILESYSTEMS',
      'android.permission.READ_LOGS',
      'android.permission.ACCESS_WIFI_STATE',
      'android.hardware.camera.autofocus',
      'android.permission.ACCESS_NETWORK_STATE',
      'android.permission.CAMERA',
      'android.permission.GET_ACCOUNTS',
      'android.permission.READ_PHONE_STATE',
      'android.permission.CHANGE_WIFI_STATE',
      'android.permission.WAKE_LOCK',
      'android.permission.FLASHLIGHT',
      'android.permission.WRITE_SETTINGS',
      'android.permission.RECORD_AUDIO',
      'android.permission.MODIFY_AUDIO_SETTINGS',
    ],
  },
  ios: {
    contentRating: '4+',
    urlScheme: 'tarmelo',
    usageDescriptions: {
      NSMicrophoneUsageDescription: '用于录制用户发音以进行语言学习评估和发音指导',
      NSCameraUsageDescription: '用于拍摄用户头像、提交作业照片和聊天图片',
      NSPhotoLibraryUsageDescription: '用于选择用户头像、提交作业、发送聊天图片和反馈截图',
      NSPhotoLibraryAddUsageDescription: '允许保存学习截图和学习成果到相册',
    },
  },
};

/** The data with which a browser puts the app on a phone's home screen. */
export const webAppManifest = {
  name: manifest.name,
  short_name: manifest.name,
  description: manifest.description,
  lang: 'zh-CN',
  start_url: '/',
  scope: '/',
  display: 'standalone',
  orientation: 'portrait',
  background_color: '#ffffff',
  theme_color: '#ffffff',
  icons: [
    { src: '/static/icons/app-192.png', sizes: '192x192', type: 'image/png' },
    { src: '/static/icons/app-512.png', sizes: '512x512', type: 'image/png' },
    {
      src: '/static/icons/app-maskable-512.png',
      sizes: '512x512',
      type: 'image/png',
      purpose: 'maskable',
    },
  ],
};

/** The question that the Android shell asks before the app's first page. */
export const androidPrivacy = {
  version: '1',
  prompt: 'template',
  title: '服务协议和隐私政策',
  message:
    '请你务必审慎阅读、充分理解"服务协议"和"隐私政策"各条款，包括但不限于：为了向你提供服务，我们需要收集你的设备标识符、操作日志等信息用于分析、优化应用性能、保障账户安全和提供学习服务。<br/>你可阅读<a href="static/agreement.html">《服务协议》</a>和<a href="static/privacy.html">《隐私政策》</a>了解详细信息。如果你同意，请点击下面按钮开始接受我们的服务。',
  accept: '同意',
  refuse: '拒绝',
  linkLoader: 'default',
  refusalMode: {
    supported: false,
    loadsPlugins: false,
    visitorEntry: false,
    asksAtEveryStart: false,
  },
};
