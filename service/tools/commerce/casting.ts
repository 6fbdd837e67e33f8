import { createPeople, type JobOf, type Role } from "../../../studio/studio";
import type { Workshop } from "../../orders/family";
import { refuse } from "../../refusal";
import { sexOn } from "../sexOn";
import type { GoodsOrder } from "./goodsOrder";
import { actorOf, shopFilm, shopPicture } from "./goodsPictures";

/** Someone on a photo, or to be painted. */
export type Person = NonNullable<JobOf<"showcase">["person"]>;

/** Who is seen in a film, and speaks there. */
export interface Seller {
  person: Person;
  voice: string;
}

const voices: Record<Role["age"], string> = {
  woman: "甜美女声",
  man: "温和男声",
  girl: "女童",
  boy: "男童",
  grandmother: "奶奶",
  grandfather: "爷爷",
  animal: "萌",
};

/** Speaks where nobody is seen. */
export const unseen = voices.woman;

function ageIn(told: string): Role["age"] | undefined {
  const people = createPeople(told);
  return people.rolesIn(people.read(told))[0]?.age;
}

/** Whoever is painted is what their words say, and a part like "男主" says who plays it. A photo is looked at. */
export async function sellerOf(person: Person, draw: Workshop["draw"], part = ""): Promise<Seller> {
  const age = ageIn("text" in person ? person.text : part);
  if (age || "text" in person) return { person, voice: voices[age ?? "woman"] };
  const sex = await sexOn(person, draw);
  return { person, voice: voices[sex ?? "woman"] };
}

/** The material of an order in its order, with what it shows and who plays in it. */
export async function castOf({ request, place }: GoodsOrder, workshop: Workshop) {
  const { images, fields, actorId, actorPreset, referenceId, actorRoleKey } = request;
  const picture = (id: number) => shopPicture(id, workshop);
  const filled = place.imageFields.flatMap(({ ai_key: key }) => {
    const id = fields[key];
    return typeof id === "number" ? { key, ...picture(id) } : [];
  });
  const own = actorId === undefined ? undefined : picture(actorId);
  const stock = actorPreset && (await actorOf(actorPreset, workshop));
  const film = referenceId === undefined ? undefined : shopFilm(referenceId, workshop);
  /** Photos on which somebody has to be seen, and what the form calls them. */
  const portraits = [
    ...(own ? [{ name: "模特", read: own.read }] : []),
    ...place.performerFields.flatMap(({ ai_key, name }) => {
      const photo = filled.find(({ key }) => key === ai_key);
      return photo ? { name, read: photo.read } : [];
    }),
  ];
  const isPart = (key = "") => place.performerFields.some(({ ai_key }) => ai_key === key);
  const shown = images.map(picture);
  const pictures = [...shown, ...filled, ...(own ? [own] : [])];
  const actor = async (): Promise<Person | undefined> => (own ? own.read() : stock?.person);

  /** In the order of their parts, so that each says the lines of theirs. */
  async function sellers(): Promise<Seller[]> {
    const { draw } = workshop;
    const chosen = await actor();
    const parts = place.performerFields.map(async ({ ai_key, name }) => {
      if (chosen && ai_key === actorRoleKey) return sellerOf(chosen, draw);
      const photo = await filled.find(({ key }) => key === ai_key)?.read();
      return photo && sellerOf(photo, draw, name);
    });
    const cast = (await Promise.all(parts)).flatMap((seller) => seller ?? []);
    return chosen && !isPart(actorRoleKey) ? [await sellerOf(chosen, draw), ...cast] : cast;
  }

  return {
    goods: [...shown, ...filled.filter(({ key }) => !isPart(key))],
    film,
    portraits,
    actor,
    sellers,
    files: [...pictures.map(({ file }) => file), ...(film ? [film] : [])],
    records: [
      ...pictures.map(({ record }) => record),
      ...(stock ? [stock.record] : []),
      ...(film ? [{ fileId: film.record.id, kind: "video", sha256: film.sha256 }] : []),
    ],
  };
}

export type Cast = Awaited<ReturnType<typeof castOf>>;

/** Who is to play in a film has to be seen on their photo, alone. */
export async function demandFaces({ portraits }: Cast, draw: Workshop["draw"]) {
  await Promise.all(
    portraits.map(async ({ name, read }) => {
      if (!(await sexOn(await read(), draw)))
        refuse(400, `「${name}」的照片里没有找到清晰的人脸，请换一张单人照片`);
    }),
  );
}
