/** The tracks of a category are numbered through from its first id. */
const categories = [
  { id: 70, name: "热门通用", count: 39, firstId: 1298 },
  { id: 77, name: "大气恢弘", count: 15, firstId: 1144 },
  { id: 79, name: "轻灵欢快", count: 21, firstId: 1100 },
  { id: 73, name: "儿童梦幻", count: 39, firstId: 1226 },
  { id: 71, name: "温暖柔情", count: 33, firstId: 1265 },
  { id: 74, name: "中国古风", count: 19, firstId: 1207 },
];

/** The tracks that most users choose come first. */
const favourites = [1311, 1317, 1298];
/** In their titles these two have changed places. */
const swapped: Record<number, number> = { 1298: 1311, 1311: 1298 };

const placeOf = (id: number) =>
  favourites.includes(id) ? favourites.indexOf(id) : favourites.length;

const track = (category: string, firstId: number, id: number) => ({
  id,
  title: `${category}-${(swapped[id] ?? id) - firstId + 1}`,
  /** In seconds. */
  duration: 45 + ((id * 37) % 80),
});

const musicCategories = categories.map(({ id, name, count, firstId }) => ({
  id,
  name,
  bgmList: Array.from({ length: count }, (_, index) => track(name, firstId, firstId + index)).sort(
    (one, other) => placeOf(one.id) - placeOf(other.id),
  ),
}));

/** All music, beginning with the category that suits a tab best. */
export const musicFrom = (firstId: number) =>
  [...musicCategories].sort(
    (one, other) => Number(other.id === firstId) - Number(one.id === firstId),
  );
