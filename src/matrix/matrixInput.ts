/*
 * Turns an unknown value into checked publishing input, or throws the message of the first rule
 * that it breaks. matrixInput works from the outside in: the head, the names of the parameters,
 * the platform, and then the fields, several of which depend on that platform's rules. The same
 * function reads fresh forms and stored plans, so its own result must pass it again unchanged.
 * accountOf then deals the videos out: with two accounts, places 0, 1 and 2 go to the first, the
 * second and the first.
 */
import * as v from "valibot";
import { demand, label, type RecordOf, reader } from "@/core/records";
import { requestId } from "@/projects/projectFields";
import { matrixDeclarations, matrixPlatforms, platformRules } from "./matrixPlatforms";

/** Something is in it beside blanks. */
export const filled = (most = 180) =>
  v.pipe(
    label(most),
    v.check((value) => value.trim() !== ""),
  );

/** Somebody, a computer or a platform has written it; it may be empty. */
export const line = (most = 500) =>
  v.pipe(
    v.string(),
    v.maxLength(most),
    // biome-ignore lint/suspicious/noControlCharactersInRegex: control characters are what it refuses
    v.regex(/^[^\u0000-\u001f\u007f]*$/),
  );

/** How accounts and single publications are numbered. */
export const numericId = v.pipe(
  v.string(),
  v.regex(/^[1-9]\d{0,15}$/),
  v.check((id) => Number(id) <= Number.MAX_SAFE_INTEGER),
);

/**
 * A set drops repeats, so two equal ids leave a size of 1 against a length of 2.
 */
const isEachOnce = (values: string[]) => new Set(values).size === values.length;

const choices = (name: string, id: v.GenericSchema<unknown, string>, most: number) =>
  reader(
    v.pipe(v.array(id), v.minLength(1), v.maxLength(most), v.check(isEachOnce)),
    `${name}请选择互不重复的有效选项`,
  );

/** A field that may be left empty; its length counts as typed. */
const field = (name: string, most: number, least = 0) =>
  reader(v.pipe(v.optional(line(most), ""), v.trim(), v.minLength(least)), `${name}格式无效`);

/**
 * Accepts whatever is there, or nothing. The two readers below thus settle which keys may exist,
 * and each value is judged later with a message of its own.
 */
const anything = v.optional(v.unknown());
const readHead = reader(
  v.strictObject({
    capabilityId: v.literal("matrix_publishing"),
    projectId: filled(),
    assetIds: anything,
    parameters: anything,
  }),
  "矩阵项目配置无效",
);
/**
 * Strict, so a key that isn't listed, such as a cookie, is refused and not silently dropped.
 */
const readParameters = reader(
  v.strictObject({
    publishPlatform: anything,
    publishAccountIds: anything,
    publishTitle: anything,
    publishDescription: anything,
    publishTags: anything,
    publishShortTitle: anything,
    publishDeclaration: anything,
    publishSchedule: anything,
    publishAllowDownload: anything,
  }),
  "矩阵发布参数无效，不接受路径、地址或账号凭据",
);
const readPlatform = reader(v.picklist(matrixPlatforms), "请选择已接通的视频发布平台");
const readVideos = choices("项目视频", requestId, 20);
const readAccounts = choices("发布账号", numericId, 5);
const readDescription = field("视频简介", 1000);
const readShortTitle = field("短标题", 16);
/**
 * A full time like 2026-12-26T09:30 takes exactly 16 characters, so blanks around it are already
 * too much.
 */
const readSchedule = field("电脑本地发送时间", 16);

/**
 * Built at each call because the limit depends on the platform. An empty list passes, a missing
 * one doesn't. Blanks at the ends are refused here, as inputOf has trimmed what was typed.
 */
const readTopics = (value: unknown, most: number) =>
  reader(
    v.pipe(
      v.array(
        v.pipe(
          filled(60),
          v.check((topic) => topic === topic.trim() && !/[#@]/.test(topic)),
        ),
      ),
      v.maxLength(most),
      v.check(isEachOnce),
    ),
    "话题数量或格式无效，请使用不含#和@的独立话题",
  )(value);

/**
 * Sets only the lower bound of 6; the upper one of 16 comes from readShortTitle, which runs first.
 */
const shortTitle = /^[\u4e00-\u9fa5a-z0-9\s，。、《》“”‘’+？％℃.]{6,}$/i;

/** A minute of the calendar, on the clock of the computer. */
function isMinute(time: string): boolean {
  if (!/^[2-9]\d{3}-\d\d-\d\dT\d\d:\d\d$/.test(time)) return false;
  // Read as UTC and written back as UTC, so the phone's own time zone can't shift the digits.
  const date = new Date(`${time}:00Z`);
  // The invalid date must be caught first, since toISOString throws on it. Comparing the text
  // catches dates that roll over: 2025-01-05T24:00 comes back as 2025-01-06T00:00.
  return !Number.isNaN(date.getTime()) && date.toISOString().startsWith(time);
}

/** Which videos of a project go to which accounts, and with what words. The first rule broken speaks. */
export function matrixInput(value: unknown) {
  const { capabilityId, projectId, ...head } = readHead(value);
  const given = readParameters(head.parameters);
  const publishPlatform = readPlatform(given.publishPlatform);
  const rules = platformRules[publishPlatform];
  const assetIds = readVideos(head.assetIds);
  const publishAccountIds = readAccounts(given.publishAccountIds);
  // The longest title differs by platform, 30 for douyin and 100 for tencent, so this reader can't
  // be made beforehand.
  const publishTitle = field("视频标题", rules.title, 1)(given.publishTitle);
  const publishDescription = readDescription(given.publishDescription);
  const publishShortTitle = readShortTitle(given.publishShortTitle);
  const publishSchedule = readSchedule(given.publishSchedule);
  // Declaring nothing is a choice too, with the value "". A missing declaration matches no entry
  // and is refused.
  const declared = matrixDeclarations(publishPlatform).find(
    (declaration) => declaration.value === given.publishDeclaration,
  );
  demand(declared, "请明确选择所选平台的作者声明");
  const publishTags = readTopics(given.publishTags, rules.topics);
  if (rules.hasShortTitle) {
    const isFitting = publishDescription === "" && shortTitle.test(publishShortTitle);
    demand(isFitting, "视频号须填写6–16字短标题，简介请留空");
  } else demand(publishShortTitle === "", "此平台不接收视频号短标题");
  const { publishAllowDownload: download } = given;
  // Leaving the switch out is fine on every platform; a boolean is accepted only where the
  // platform asks, and null nowhere.
  const isAnswer = typeof download === "boolean" && rules.asksDownload === true;
  demand(download === undefined || isAnswer, "允许下载仅适用于抖音，须使用明确开关");
  const isTime = publishSchedule === "" || isMinute(publishSchedule);
  demand(isTime, "发送时间无效，请使用电脑本地时间");
  // A switch left out becomes true here, and only an explicit false forbids downloads.
  return {
    capabilityId,
    projectId,
    assetIds,
    parameters: {
      publishPlatform,
      publishAccountIds,
      publishTitle,
      publishDescription,
      publishTags,
      publishShortTitle,
      publishDeclaration: declared.value,
      publishSchedule,
      ...(rules.asksDownload && { publishAllowDownload: download !== false }),
    },
  };
}

export type MatrixInput = RecordOf<typeof matrixInput>;

/** Videos are dealt out to the accounts in the order chosen. */
export const accountOf = ({ parameters: { publishAccountIds } }: MatrixInput, place: number) =>
  publishAccountIds[place % publishAccountIds.length];
