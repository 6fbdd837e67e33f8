import { readWorkPage } from "./workRecords";

const id = "0b1f6a52-6a5e-4c1b-9d1f-0d4b0a3f6c11";
const film = {
  id,
  teamId: 7,
  model: "film",
  status: "completed",
  createdAt: 1,
  source: "cloud-generation",
  originalVideo: true,
  requestId: id,
  videoUrl: "https://media.tarvo.test/a.mp4",
};
const song = {
  ...film,
  id: `music:${id}`,
  source: "music",
  model: "fun-music-v1",
  mediaKind: "audio",
  fileId: 3,
  requestId: undefined,
  originalVideo: undefined,
};
const picture = {
  ...film,
  mediaKind: "image",
  requestId: undefined,
  originalImage: true,
  imageUrl: "https://media.tarvo.test/a.png",
};

const page = (items: object[], change: object = {}) => ({
  accountId: "a1",
  teamId: 7,
  page: 1,
  size: 2,
  total: items.length,
  items,
  ...change,
});
const read = (reply: object) => readWorkPage(reply, "a1", 7, 1, 2);

test("a page is rebuilt from what belongs to it", () => {
  const failure = { status: "failed", message: "生成失败：画面过暗", secret: 1 };
  expect(read(page([song, { ...film, ...failure }])).items).toEqual([
    {
      id: song.id,
      teamId: 7,
      model: "fun-music-v1",
      status: "completed",
      createdAt: 1,
      source: "music",
      fileId: 3,
      mediaKind: "audio",
      imageUrl: null,
      videoUrl: null,
    },
    { ...film, status: "failed", message: failure.message, videoUrl: null },
  ]);
});

const foreign = "作品记录不属于当前账号、团队或分页";
const unknown = "作品记录身份或状态无效";
const unsaved = "原配音作品尚未归档或来源不一致";

test.each<[string, object, string]>([
  ["more rows than were asked for", page([film, song, picture]), foreign],
  ["a smaller total than there are rows", page([film], { total: 0 }), foreign],
  ["another edition", page([film], { product: "lumo" }), foreign],
  ["the same work twice", page([film, film]), unknown],
  ["a state that no work has", page([{ ...film, status: "cancelled" }]), unknown],
  ["a file without a number", page([{ ...film, fileId: 0 }]), "作品文件编号无效"],
  ["a song of another model", page([{ ...song, model: "film" }]), unsaved],
  ["a song in the making", page([{ ...song, status: "processing" }]), unsaved],
  ["a sound of nobody", page([{ ...song, source: "radio" }]), unsaved],
  [
    "a cutout that is no picture",
    page([{ ...film, source: "local-cutout" }]),
    "原透明抠图尚未归档或来源不同",
  ],
  ["a film on a port", page([{ ...film, videoUrl: "https://a.test:8/a.mp4" }]), "作品地址无效"],
  ["a picture's film request", page([{ ...picture, requestId: id }]), "作品与原视频回执不一致"],
  [
    "a request in capitals",
    page([{ ...picture, imageRequestId: id.toUpperCase() }]),
    "作品与原图片回执不一致",
  ],
])("a page with %s is refused", (_, reply, message) => {
  expect(() => read(reply)).toThrow(message);
});
