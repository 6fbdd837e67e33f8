/** Stored stories name these rows by id: none may change or go away. */
const fineStyles = [
  { id: 1086, name: "都市写实" },
  { id: 1092, name: "国风写实" },
  { id: 1088, name: "古风武侠" },
  { id: 1089, name: "古风仙侠" },
  { id: 1093, name: "国风恐怖" },
  { id: 1094, name: "民间故事" },
  { id: 1096, name: "现代恐怖" },
  { id: 1084, name: "3D卡通" },
  { id: 1085, name: "都市漫画" },
  { id: 1087, name: "儿童插画" },
  { id: 1091, name: "国风漫画" },
  { id: 1090, name: "国风3D卡通" },
  { id: 1095, name: "温暖绘本" },
];

const plainStyles = [
  { id: 1077, name: "漫画推文" },
  { id: 1076, name: "都市剧情" },
  { id: 1078, name: "国风武侠" },
  { id: 1079, name: "玄幻修真" },
  { id: 1080, name: "儿童绘本" },
  { id: 1081, name: "民间故事" },
  { id: 1082, name: "悬疑推理" },
  { id: 1083, name: "恐怖" },
];

export const novelStyles = { fine: fineStyles, plain: plainStyles };

export const subtitleStyles = [
  { id: 9, name: "白字黑边", fontColor: "0xFFFFFFFF", borderColor: "0xFF000000" },
  { id: 10, name: "黑字白边", fontColor: "0xFF000000", borderColor: "0xFFFFFFFF" },
  { id: 11, name: "橙色花字", fontColor: "0xFFFF6943", borderColor: "0xFFFFFFFF" },
  { id: 12, name: "黄色花字", fontColor: "0xFFFEE400", borderColor: "0xFF000000" },
  { id: 13, name: "绿色花字", fontColor: "0xFF82D318", borderColor: "0xFF000000" },
  { id: 14, name: "蓝色花字", fontColor: "0xFF1B31E4", borderColor: "0xFFFFFFFF" },
  { id: 15, name: "青色花字", fontColor: "0xFF15C5C3", borderColor: "0xFF000000" },
  { id: 16, name: "粉色花字", fontColor: "0xFFFCAFE4", borderColor: "0xFF000000" },
];

export const proportions = [
  { id: 2, name: "16:9", width: 512, high: 288, defaultFontSize: 15 },
  { id: 1, name: "9:16", width: 288, high: 512, defaultFontSize: 13 },
  { id: 3, name: "4:3", width: 512, high: 384, defaultFontSize: 15 },
  { id: 4, name: "3:4", width: 384, high: 512, defaultFontSize: 15 },
];
