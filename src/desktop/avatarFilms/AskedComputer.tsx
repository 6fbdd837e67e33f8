import { RequestBox } from "../relay/RequestBox";
import type { AvatarFilmFlow } from "./avatarFilmFlow";

/** What the computer was asked for and has not answered, and how to go on. */
export const AskedComputer = ({ flow }: { flow: AvatarFilmFlow }) => (
  <RequestBox
    request={flow.request}
    steps={flow.steps}
    awaited={{ catalogue: "项目目录", draft: "分身方案" }}
    words={{ expired: "原操作已到期", unconfirmed: "原操作结果待核对，已保留原配置" }}
    checkTitle="核对原分身操作"
    leaveTitle="返回配置，保留原任务"
    onCheck={flow.check}
    onLeave={flow.abandon}
    onResend={{ title: "按原编号重试操作", press: flow.resend }}
  />
);
