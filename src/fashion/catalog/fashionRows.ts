interface Row {
  id: number;
  name: string;
}

const model = (id: number, name: string): Row => ({ id, name });
/** The same number can stand for a model and for a garment. */
const garment = (id: number, file: string) => ({ id, name: file.replace(/\.\w+$/, ""), file });

/** Those who can be dressed. Stored forms name them by id, so no row changes or goes away. */
export const models = [
  model(91851, "mote25"),
  model(91838, "mote2"),
  model(91870, "mote40"),
  model(91865, "mote39"),
  model(91837, "mote3"),
  model(91827, "mote29"),
  model(91866, "mote49"),
  model(91874, "mote50"),
  model(91852, "mote9"),
  model(91833, "mote6"),
  model(91826, "mote15"),
  model(91828, "mote5"),
  model(91829, "mote4"),
  model(91830, "mote28"),
  model(91831, "mote14"),
  model(91832, "mote16"),
  model(91834, "mote7"),
  model(91835, "mote17"),
  model(91836, "mote13"),
  model(91839, "mote12"),
  model(91872, "mote45"),
  model(91873, "mote51"),
  model(91875, "mote44"),
  model(91876, "mote52"),
  model(91877, "mote46"),
  model(91878, "mote47"),
  model(91842, "mote11"),
  model(91845, "mote23"),
  model(91854, "mote24"),
  model(91848, "mote27"),
  model(91855, "mote30"),
  model(91841, "mote1"),
  model(91843, "mote20"),
  model(91844, "mote21"),
  model(91846, "mote22"),
  model(91871, "mote41"),
  model(91869, "mote42"),
  model(91868, "mote43"),
  model(91867, "mote48"),
  model(91840, "mote10"),
  model(91856, "mote18"),
  model(91849, "mote19"),
  model(91847, "mote26"),
  model(91853, "mote8"),
];

/** What they can wear, with the file of its picture. The same holds for these rows. */
export const clothes = [
  garment(91811, "sy13.jpg"),
  garment(91846, "tz5.jpg"),
  garment(91828, "xz6.jpg"),
  garment(91813, "sy2.jpg"),
  garment(91814, "xz3.jpeg"),
  garment(91815, "sy11.jpg"),
  garment(91816, "tz3.jpeg"),
  garment(91817, "sy7.jpg"),
  garment(91818, "tz2.jpeg"),
  garment(91820, "sy14.jpg"),
  garment(91827, "xz5.jpg"),
  garment(91831, "tz9.jpeg"),
  garment(91833, "tz8.jpeg"),
  garment(91834, "tz6-min.png"),
  garment(91835, "xz2.jpg"),
  garment(91836, "xz4.jpeg"),
  garment(91837, "xz1.jpg"),
  garment(91839, "tz7.jpeg"),
  garment(91829, "sy1.jpeg"),
  garment(91812, "sy12.jpg"),
  garment(91819, "sy15.jpg"),
  garment(91824, "sy16.jpg"),
  garment(91825, "sy17.jpg"),
  garment(91822, "sy18.jpeg"),
  garment(91841, "sy3.jpeg"),
  garment(91821, "sy4.jpg"),
  garment(91848, "sy5.jpeg"),
  garment(91823, "sy6.jpeg"),
  garment(91847, "sy8.jpg"),
  garment(91849, "sy9.jpg"),
  garment(91832, "xz11.jpeg"),
  garment(91830, "xz7.jpg"),
  garment(91845, "xz8.jpg"),
  garment(91844, "xz9.jpg"),
  garment(91850, "tz1.jpeg"),
  garment(91840, "tz10.jpeg"),
  garment(91843, "tz11.jpeg"),
  garment(91826, "tz12.jpeg"),
  garment(91842, "tz4.jpg"),
];

export const modelGroups = [
  {
    id: 1,
    name: "热门",
    models: [
      91838, 91870, 91865, 91837, 91827, 91866, 91874, 91852, 91833, 91829, 91830, 91872, 91873,
      91875, 91876, 91877, 91878,
    ],
  },
  {
    id: 11,
    name: "男模",
    models: [
      91838, 91837, 91834, 91842, 91826, 91832, 91845, 91854, 91848, 91830, 91855, 91866, 91874,
      91873,
    ],
  },
  {
    id: 12,
    name: "女模",
    models: [
      91841, 91836, 91835, 91843, 91844, 91846, 91851, 91865, 91829, 91870, 91871, 91869, 91868,
      91875, 91872, 91877, 91878, 91867, 91828, 91876, 91833,
    ],
  },
  { id: 13, name: "童模", models: [91840, 91839, 91831, 91856, 91849, 91847, 91827, 91853, 91852] },
];

export const clothGroups = [
  {
    id: 1,
    name: "热门",
    clothes: [
      91811, 91846, 91828, 91813, 91814, 91815, 91816, 91817, 91818, 91820, 91827, 91831, 91833,
      91834, 91835, 91836, 91837, 91839,
    ],
  },
  {
    id: 2,
    name: "上装",
    clothes: [
      91829, 91815, 91812, 91811, 91820, 91819, 91824, 91825, 91822, 91813, 91841, 91821, 91848,
      91823, 91817, 91847, 91849,
    ],
  },
  {
    id: 3,
    name: "下装",
    clothes: [91837, 91832, 91835, 91814, 91836, 91827, 91828, 91830, 91845, 91844],
  },
  { id: 4, name: "套装", clothes: [91850, 91840, 91843, 91826, 91818, 91816, 91842, 91846, 91834] },
];

/** Those on the tool's first page. */
export const defaultModels = [
  91851, 91838, 91870, 91865, 91837, 91827, 91866, 91874, 91852, 91833, 91826, 91828, 91829, 91830,
  91831, 91832, 91834, 91835, 91836, 91839,
];
