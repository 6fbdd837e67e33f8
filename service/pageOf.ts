/** A page of a list, each item as phones are told of it. */
export function pageOf<Item, Told>(
  list: readonly Item[],
  page: number,
  tell: (item: Item) => Told,
  size = 20,
) {
  const rest = list.slice((page - 1) * size);
  return { items: rest.slice(0, size).map(tell), hasMore: rest.length > size };
}
