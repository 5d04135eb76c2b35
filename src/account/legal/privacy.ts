/*
 * Holds the privacy policy as data: sections of blocks, which standalonePage in document.ts can
 * turn into HTML. The text is put together once, when the module loads, from fixed sentences, the
 * permission texts of the manifest, and the name, contact lines and way of deletion that
 * operator.ts has picked. The page numbers sections by their position, but sub-headings such as
 * "2.1" and "10.3" carry their numbers in the text. If a section is added or moved in front of
 * them, those numbers have to be changed by hand.
 */
import { manifest } from '@/manifest';
import type { LegalDocument } from './document';
import { contactLines, deletionRequest, operatorName, operatorWebsite } from './operator';

/**
 * The section on permissions quotes these texts for the microphone and the camera, so a change in
 * the manifest changes the policy too. The line about the photo album is written out there and
 * doesn't follow the manifest.
 */
const uses = manifest.ios.usageDescriptions;

/**
 * The order matters: the standalone page takes the first two notes with slice(0, 2), that is, the
 * clearing of the data and the loss of the progress. A note put in front of them would push the
 * second one off that page. The last two appear in `blocks` only.
 */
const ACCOUNT_DELETION_NOTES = [
  '注销后，您的个人信息将被清除；',
  '学习进度、收藏和历史记录无法恢复；',
  '为保障账户安全，注销前需要验证您的身份；',
  '注销后30天内重新注册，不会恢复原有数据。',
];

/**
 * Both versions of section 10 show this whole list under 10.4, so an entry added here reaches
 * either of them.
 */
const ACCOUNT_DELETION_EXCEPTIONS = [
  '账号正在接受调查或存在未解决的纠纷；',
  '法律法规要求保留相关信息。',
];

/**
 * The section on account deletion also has `packaged`, which replaces its `blocks` as a whole on
 * the standalone page, so a rule meant for both has to be in both lists. Its heading 10.2 comes
 * from deletionRequest and must keep that number to fit between 10.1 and 10.3. Without an
 * operator, `policy` is undefined and the page leaves out the link. In all texts the `**` marks
 * must come in pairs: in "a **b" everything after the mark would be bold.
 */
export const privacy: LegalDocument = {
  title: '隐私政策',
  published: '2026年3月9日',
  effective: '2026年3月9日',
  updated: '2026年3月30日',
  sections: [
    {
      title: '引言',
      blocks: [
        `**${operatorName}**（以下简称“我们”）重视您的隐私。本政策说明我们如何收集、使用、存储、共享和保护您的个人信息，以及您如何查阅、更新和删除这些信息。`,
      ],
    },
    {
      title: '我们收集的个人信息',
      blocks: [
        '我们遵循最小必要原则，只收集提供服务所需要的信息：',
        { heading: '2.1 账户信息' },
        {
          bullets: [
            '用户名：用于识别您的账户；',
            '邮箱：用于登录和找回账户；',
            '手机号：用于登录和找回账户；',
            '头像：用于在应用内展示。',
          ],
        },
        { heading: '2.2 学习数据' },
        { bullets: ['学习进度、练习结果和提交的作业，用于保存和展示您的学习情况。'] },
        { heading: '2.3 设备标识符' },
        {
          bullets: [
            '**Android ID：**用于识别设备，保障账户安全；',
            '**设备标识符：**用于发现异常登录；',
            '**设备MAC地址：**用于保障网络连接的安全；',
            '**SIM卡信息ICCID：**用于验证账户安全。',
          ],
        },
        { heading: '2.4 网络信息' },
        { bullets: ['Wi-Fi的BSSID和SSID，用于判断网络状态和连接安全。'] },
        { heading: '2.5 设备基本信息' },
        {
          bullets: [
            '设备型号和系统版本，用于适配您的设备；',
            '已安装应用列表，用于判断运行环境是否安全。',
          ],
        },
        { heading: '2.6 传感器信息' },
        { bullets: ['加速度、陀螺仪和重力传感器的信息，用于适配屏幕方向。'] },
        { heading: '2.7 使用统计' },
        { bullets: ['功能的使用次数和停留时间，用于改进应用。'] },
        { heading: '2.8 媒体文件' },
        { bullets: ['您主动选择或拍摄的图片、主动录制的音频，用于头像、作业、反馈和语言记录。'] },
        { heading: '2.9 客服记录' },
        { bullets: ['您与客服的聊天内容，用于解决您的问题。'] },
      ],
    },
    {
      title: '权限说明',
      blocks: [
        '在使用相应功能时，我们会请求以下权限：',
        {
          bullets: [
            `**麦克风** - ${uses.NSMicrophoneUsageDescription}`,
            `**相机** - ${uses.NSCameraUsageDescription}`,
            '**相册** - 用于选择图片和保存学习成果',
          ],
        },
        '您可以随时在设备的设置中关闭这些权限，这不影响应用的基本功能。',
      ],
    },
    {
      title: '信息的使用目的',
      blocks: [
        {
          bullets: [
            '创建和管理您的账户；',
            '提供词典、课程和练习；',
            '保存并同步您的学习进度；',
            '回复您的咨询和反馈；',
            '保障账户和服务的安全；',
            '改进应用的功能和体验；',
            '我们始终遵循**最小必要原则**，不会将信息用于与上述目的无关的用途。',
          ],
        },
      ],
    },
    {
      title: '信息的存储与安全',
      blocks: [
        {
          bullets: [
            '您的信息存储在中国大陆境内的服务器上；',
            '我们采用符合行业标准的加密措施；',
            '我们定期进行安全检查；',
            '您要求删除时，我们会删除您的信息。',
          ],
        },
      ],
    },
    {
      title: '第三方软件开发工具包',
      blocks: [
        '手机应用中包含以下工具包：',
        {
          kit: '（1）移动智能终端补充设备标识体系工具包',
          developer: '移动智能终端补充设备标识体系的运营者',
          collects: '设备标识符',
          purpose: '提供设备标识符',
          policy: operatorWebsite,
        },
        { heading: '6.1 其他第三方服务' },
        {
          bullets: [
            '语音合成服务：将文字转换为语音；',
            '云存储服务：保存您上传的文件；',
            '内容分发加速服务：加快内容的加载。',
          ],
        },
      ],
    },
    {
      title: '信息的共享与披露',
      blocks: [
        '我们不会出售您的个人信息。仅在以下情形下，我们可能共享或披露您的信息：',
        {
          bullets: [
            '已取得您的明确同意；',
            '法律法规或者主管机关的要求；',
            '为保护您或他人的重大合法权益所必需；',
            '由上述工具包和服务的提供者为本政策说明的目的处理。',
          ],
        },
      ],
    },
    {
      title: 'Cookie与类似技术',
      blocks: [
        '为了让应用正常工作，我们使用以下技术：',
        {
          bullets: [
            '本地存储：保存您的登录状态和设置；',
            '设备标识符：保障账户安全；',
            '匿名化的统计：了解功能的使用情况。',
          ],
        },
        '您可以通过清除应用数据来删除本地保存的信息。',
      ],
    },
    {
      title: '您的权利',
      blocks: [
        {
          bullets: [
            '查看和修改您的个人资料；',
            '要求导出或删除您的信息；',
            '撤回您已经作出的同意；',
            '对我们处理信息的方式提出投诉。',
          ],
        },
      ],
    },
    {
      title: '账号注销规则',
      blocks: [
        '您可以通过以下方式注销账号：',
        { heading: '10.1 在应用内注销' },
        {
          bullets: ['打开“我的”页面，进入“设置”；', '点击“注销账号”，按照页面的提示操作。'],
        },
        { heading: deletionRequest.heading },
        { bullets: deletionRequest.bullets },
        { heading: '10.3 注意事项' },
        { bullets: ACCOUNT_DELETION_NOTES },
        { heading: '10.4 例外情形' },
        '在以下情形下，我们可能暂时无法注销您的账号：',
        { bullets: ACCOUNT_DELETION_EXCEPTIONS },
      ],
      packaged: [
        '您可以通过以下方式注销账号：',
        { heading: '10.1 在应用内注销' },
        {
          bullets: [
            '打开“我的”页面，进入“设置”，点击“注销账号”，并用发送到您手机或邮箱的验证码证明身份；',
            '申请后有7天的冷静期，期满后您再次确认，注销即告完成。',
          ],
        },
        { heading: deletionRequest.heading },
        { bullets: deletionRequest.bullets },
        { heading: '10.3 注意事项' },
        {
          bullets: [
            '注销后立即无法登录；',
            ...ACCOUNT_DELETION_NOTES.slice(0, 2),
            '您与其他用户互动的痕迹可能以匿名形式保留。',
          ],
        },
        { heading: '10.4 例外情形' },
        '在以下情形下，我们可能暂时无法注销您的账号：',
        { bullets: ACCOUNT_DELETION_EXCEPTIONS },
      ],
    },
    {
      title: '未成年人保护',
      blocks: [
        {
          bullets: [
            '未满18周岁的用户应在取得监护人同意后使用本应用；',
            '我们只收集未成年人学习所必需的信息；',
            '监护人可以查看和管理未成年人的信息。',
          ],
        },
        '如果您发现我们误收集了未成年人的信息，请联系我们删除。',
      ],
    },
    {
      title: '联系我们',
      blocks: ['如果您对本政策有任何疑问，请通过以下方式联系我们：', ...contactLines],
    },
  ],
};
