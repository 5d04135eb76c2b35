import { operator } from '@/config';
import { manifest } from '@/manifest';

/** The party that calls itself “we” in the legal texts. */
export const operatorName = operator?.company ?? manifest.name;

export const operatorWebsite = operator?.website;

/** How readers of the legal texts reach the operator. */
export const contactLines: readonly string[] = operator
  ? [`**公司名称：${operator.company}**`, `**邮箱：${operator.mailbox}**`]
  : ['**打开应用的“我的”页面，进入“客服”。**'];

export const deletionRequest: { heading: string; bullets: readonly string[] } = operator
  ? {
      heading: '10.2 通过邮件注销',
      bullets: [
        `向客服邮箱 **${operator.mailbox}** 发送注销申请；`,
        '邮件中请写明账号注册时使用的手机号或邮箱，以及注销原因；',
        '我们会在7个工作日内处理。',
      ],
    }
  : {
      heading: '10.2 通过客服注销',
      bullets: [
        '打开应用的“我的”页面，进入“客服”，提出注销申请；',
        '请写明账号注册时使用的手机号或邮箱，以及注销原因；',
        '我们会在7个工作日内处理。',
      ],
    };
