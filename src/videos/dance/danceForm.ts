import * as v from "valibot";
import { demand, reader, wholeNumber } from "@/core/records";
import { readPhoto } from "@/paid/readPhoto";
import { danceItem } from "./danceTool";
import { playImageCatalog } from "./playImageCatalog";

const categoryIds = playImageCatalog.map(({ id }) => id);

/** The chosen template, by the category in which it was picked, and the user's photos in their places. */
export function readDanceForm(value: unknown, teamId: number) {
  const { photos, ...choice } = reader(
    v.object({
      version: v.literal(1),
      teamId: v.literal(teamId),
      /** The category on show, which need not be that of the template. */
      categoryId: v.picklist(categoryIds),
      templateCategoryId: wholeNumber(),
      templateId: wholeNumber(),
      photos: v.strictTuple([v.unknown(), v.unknown()]),
    }),
    "唱歌跳舞草稿不属于当前团队或格式无效",
  )(value);
  danceItem(choice.templateCategoryId, choice.templateId);
  const [first, second] = photos.map((photo) =>
    photo === null ? null : readPhoto(photo, teamId, "请选择已上传到本团队的10MB以内JPG/PNG图片"),
  );
  return { ...choice, photos: [first ?? null, second ?? null] as const };
}

export type DanceForm = ReturnType<typeof readDanceForm>;

/** What the page begins with: the first template of the first category. */
export function defaultDanceForm(teamId: number): DanceForm {
  const [group] = playImageCatalog;
  const [item] = group?.items ?? [];
  demand(group && item, "唱歌跳舞的原分类或模板编号无效");
  return {
    version: 1,
    teamId,
    categoryId: group.id,
    templateCategoryId: group.id,
    templateId: item.id,
    photos: [null, null],
  };
}

/** The chosen template. */
export const itemOf = ({ templateCategoryId, templateId }: DanceForm) =>
  danceItem(templateCategoryId, templateId);

/** The photos that the template takes; one in a further place stays there for another template. */
export function photosIn(form: DanceForm) {
  const { uploadNum } = itemOf(form);
  const photos = form.photos.slice(0, uploadNum).flatMap((photo) => photo ?? []);
  const isWhole =
    photos.length === uploadNum && new Set(photos.map(({ id }) => id)).size === uploadNum;
  demand(isWhole, "请先上传所需的独立图片");
  return photos;
}
