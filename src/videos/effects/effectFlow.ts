/*
 * Joins the shared sample flow to a form of one effect id and one photo, for a given account, team
 * and tool. A chosen photo is uploaded and then enters the form through `flow.adopt`; `generate`
 * hands `flow.getQuote` to the photo input, so that the upload comes before the price.
 */
import { demand } from "@/core/records";
import { formDrafts } from "@/core/storage/drafts";
import type { CloudFile } from "@/library/cloudRecords";
import { createPhotoInput } from "@/paid/photoInput";
import type { OrlimTemplate } from "@/templates/orlimTemplateCatalog";
import { nativeEffectForm, readEffectForm } from "./effectForm";
import { effectRecordTool } from "./effectRecords";
import type { EffectProfile } from "./effectTools";
import { effectWords } from "./effectWords";
import { createSampleFlow } from "./sampleFlow";

export interface EffectScope {
  accountId: string;
  teamId: number;
  profileId: EffectProfile;
  /** The work in whose style the film is to be made. */
  initialTemplate?: OrlimTemplate;
}

const words = {
  failed: "原特效结果待核对",
  draftUnsaved: "原特效草稿尚未保存",
  notReady: "请先核对原特效任务",
  pending: "请先核对原特效任务",
  notAgreed: "请核对并同意本次特效报价",
  noReceipt: "原特效回执尚未读取",
  receiptChanged: "原特效回执已变化，请重新进入核对",
  fileRefused: "请先核对当前特效操作",
  fileLate: "原页面已关闭，照片回执已保存",
  unsaved: "请先核对并保存原特效结果",
  registered: "已登记的原特效只能查询结果",
  unregistered: "原特效尚未登记",
  unmade: "原特效尚未完成",
  otherPage: "原特效记录范围或分页不同",
  repeated: "原特效记录重复",
};

/** One photo that goes through what a film shows. */
export function createEffectFlow({ accountId, teamId, profileId, initialTemplate }: EffectScope) {
  const owner = `${accountId}:${teamId}:${profileId}`;
  // Keeps drafts apart: account "a", team 3 and tool 305 give "a:3:305", and starting from
  // template 9 gives "a:3:305:template-9". Without the suffix, a page opened from a template would
  // share the draft of the plain page.
  const place = initialTemplate ? `${owner}:template-${initialTemplate.id}` : owner;
  const flow = createSampleFlow(effectRecordTool(profileId), {
    accountId,
    teamId,
    firstForm: nativeEffectForm(profileId, initialTemplate),
    drafts: formDrafts(`tarvo.mobile.effect-video-form.v1:${place}`, (form) =>
      readEffectForm(form, teamId, profileId),
    ),
    // The flow calls this before it asks for models or a price, so a missing choice stops there.
    // An `effectId` of 0 is the empty choice of tools that start without a template, and it fails
    // the first check.
    wishFor({ effectId, photo }) {
      demand(effectId, "请选择模版");
      demand(photo, "请先上传图片");
      return { effectId, sourceId: photo.id };
    },
    words: { ...words, photoLate: effectWords[profileId].photoLate },
  });
  const photo = createPhotoInput(flow, (file: CloudFile, isWanted) =>
    flow.adopt({ photo: file }, isWanted),
  );

  return {
    ...flow,
    profileId,
    photo,
    // Doesn't wait for the upload, which starts only if a photo was really chosen.
    async choosePhoto() {
      if (await photo.choose()) photo.upload();
    },
    selectEffect: (effectId: number) => flow.edit({ effectId }),
    generate: () => photo.uploadBefore(flow.getQuote),
  };
}

export type EffectFlow = ReturnType<typeof createEffectFlow>;
