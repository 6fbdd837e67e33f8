/** Path data on a 24 by 24 grid. A glyph with both forms is drawn filled when asked to be solid. */
export interface Glyph {
  line?: string;
  fill?: string;
}

const circle = (x: number, y: number, radius: number) =>
  `M${x - radius} ${y}a${radius} ${radius} 0 1 1 ${2 * radius} 0a${radius} ${radius} 0 1 1 ${-2 * radius} 0Z`;

const box = (x: number, y: number, width: number, height: number, radius: number) => {
  const corner = `a${radius} ${radius} 0 0 1 `;
  const across = width - 2 * radius;
  const down = height - 2 * radius;
  return [
    `M${x + radius} ${y}h${across}${corner}${radius} ${radius}`,
    `v${down}${corner}${-radius} ${radius}`,
    `h${-across}${corner}${-radius} ${-radius}`,
    `v${-down}${corner}${radius} ${-radius}Z`,
  ].join("");
};

/** A sparkle with four points. */
const sparkle = (x: number, y: number, radius: number) => {
  const near = radius * 0.14;
  const far = radius * 0.62;
  return [
    `M${x} ${y - radius}`,
    `c${near} ${far} ${radius - far} ${radius - near} ${radius} ${radius}`,
    `c${-far} ${near} ${near - radius} ${radius - far} ${-radius} ${radius}`,
    `c${-near} ${-far} ${far - radius} ${near - radius} ${-radius} ${-radius}`,
    `c${far} ${-near} ${radius - near} ${far - radius} ${radius} ${-radius}Z`,
  ].join("");
};

const tray = "M4 15.5V18a2 2 0 0 0 2 2h12a2 2 0 0 0 2-2v-2.5";

export const glyphs = {
  heart: {
    line: "M12 20.4 4.2 12.7a4.95 4.95 0 0 1 7-7l.8.8.8-.8a4.95 4.95 0 0 1 7 7Z",
  },
  home: {
    line: "M3 11.3 12 3.5l9 7.8M5.5 9.3v9.2a2 2 0 0 0 2 2h9a2 2 0 0 0 2-2V9.3M9.7 20.5v-6h4.6v6",
    fill: "M10.9 2.9a1.7 1.7 0 0 1 2.2 0l8.2 7a1.2 1.2 0 0 1-.8 2.1h-1.2v7.3a2 2 0 0 1-2 2h-2.5v-6a1 1 0 0 0-1-1h-3.6a1 1 0 0 0-1 1v6H6.7a2 2 0 0 1-2-2V12H3.5a1.2 1.2 0 0 1-.8-2.1Z",
  },
  microphone: {
    line: `${box(8.8, 2.8, 6.4, 11.4, 3.2)}M5.3 11a6.7 6.7 0 0 0 13.4 0M12 17.7v3.5M8.8 21.2h6.4`,
  },
  face: {
    line: "M3 8V5.5A2.5 2.5 0 0 1 5.5 3H8M16 3h2.5A2.5 2.5 0 0 1 21 5.5V8M21 16v2.5a2.5 2.5 0 0 1-2.5 2.5H16M8 21H5.5A2.5 2.5 0 0 1 3 18.5V16M9 8.8v1.4M15 8.8v1.4M8.4 14.4a4.7 4.7 0 0 0 7.2 0",
  },
  user: {
    line: `${circle(12, 7.7, 4.2)}M4.2 20.8c0-3.5 3.5-5.7 7.8-5.7s7.8 2.2 7.8 5.7`,
  },
  users: {
    line: `${circle(9, 7.9, 3.8)}M2.3 20.2c0-3.2 3-5.2 6.7-5.2s6.7 2 6.7 5.2M15.3 4.3a3.8 3.8 0 0 1 0 7.2M17.9 15.4c2.3.7 3.8 2.4 3.8 4.8`,
  },
  folder: {
    line: "M3 7.3a2 2 0 0 1 2-2h4.1l2.4 2.6H19a2 2 0 0 1 2 2v7.3a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2Z",
  },
  "folder-open": {
    line: "M3 17.2V7.3a2 2 0 0 1 2-2h4l2.4 2.6h5.8a2 2 0 0 1 2 2v1.2M4.6 19.2h12.7a2 2 0 0 0 1.9-1.3l1.9-5.2a1.2 1.2 0 0 0-1.1-1.6H7.5a2 2 0 0 0-1.9 1.3L3.1 18",
  },
  file: {
    line: "M13.5 3H7a2 2 0 0 0-2 2v14a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2V8.5ZM13.5 3v5.5H19M8.7 13h6.6M8.7 16.8h4.4",
  },
  book: {
    line: "M12 6.6C10.2 5 7.6 4.5 3 4.5v13.8c4.6 0 7.2.5 9 2.1 1.8-1.6 4.4-2.1 9-2.1V4.5c-4.6 0-7.2.5-9 2.1ZM12 6.6v13.8",
  },
  cut: {
    line: `${circle(5.6, 4.9, 2.2)}${circle(5.6, 12.1, 2.2)}M7.5 6 19 13M7.5 11 19 4M3 20.5h18M8.2 17.8v2.7M15.8 17.8v2.7`,
  },
  film: {
    line: `${box(3, 4, 18, 16, 2.2)}M7.6 4v16M16.4 4v16M3 9.3h4.6M3 14.7h4.6M16.4 9.3H21M16.4 14.7H21`,
  },
  video: {
    line: `${box(3, 4.7, 18, 14.6, 2.5)}M10.1 9v6l5-3Z`,
  },
  "video-spark": {
    line: `M12.6 5.2H5.5A2.5 2.5 0 0 0 3 7.7v9.6a2.5 2.5 0 0 0 2.5 2.5h12a2.5 2.5 0 0 0 2.5-2.5v-5.6M9.3 9.7v5.6l4.7-2.8Z${sparkle(18.2, 5.8, 3.6)}`,
  },
  send: {
    line: "M21 3 10.3 13.7M21 3l-6.8 18-3.9-7.3L3 9.8Z",
  },
  chart: {
    line: `${box(3, 3, 18, 18, 3)}M8 16.5V13M12 16.5v-9M16 16.5v-6`,
  },
  grid: {
    line: [
      box(3.3, 3.3, 7, 7, 1.6),
      box(13.7, 3.3, 7, 7, 1.6),
      box(3.3, 13.7, 7, 7, 1.6),
      box(13.7, 13.7, 7, 7, 1.6),
    ].join(""),
  },
  layers: {
    line: "M12 3l9 4.8-9 4.8-9-4.8ZM3 12.2l9 4.8 9-4.8M3 16.4l9 4.8 9-4.8",
  },
  spark: {
    line: sparkle(10.3, 13.4, 7.8) + sparkle(18.6, 5.4, 3),
  },
  settings: {
    line: `${circle(12, 12, 3.1)}M10.4 5.1L10.6 2.8L13.4 2.8L13.6 5.1A7.1 7.1 0 0 1 15.8 6L17.5 4.5L19.5 6.5L18 8.2A7.1 7.1 0 0 1 18.9 10.4L21.2 10.6L21.2 13.4L18.9 13.6A7.1 7.1 0 0 1 18 15.8L19.5 17.5L17.5 19.5L15.8 18A7.1 7.1 0 0 1 13.6 18.9L13.4 21.2L10.6 21.2L10.4 18.9A7.1 7.1 0 0 1 8.2 18L6.5 19.5L4.5 17.5L6 15.8A7.1 7.1 0 0 1 5.1 13.6L2.8 13.4L2.8 10.6L5.1 10.4A7.1 7.1 0 0 1 6 8.2L4.5 6.5L6.5 4.5L8.2 6A7.1 7.1 0 0 1 10.4 5.1Z`,
  },
  store: {
    line: "M4.9 3.8h14.2L21 8.9a2.25 2.25 0 0 1-4.5 0 2.25 2.25 0 0 1-4.5 0 2.25 2.25 0 0 1-4.5 0 2.25 2.25 0 0 1-4.5 0ZM4.8 11v9.4h14.4V11M9.6 20.4v-5.2h4.8v5.2",
  },
  repair: {
    line: "M20.6 7.4a5.2 5.2 0 0 1-7 6.1l-6.4 6.4a2.2 2.2 0 0 1-3.1-3.1l6.4-6.4a5.2 5.2 0 0 1 6.1-7l-2.8 2.8v4h4Z",
  },
  archive: {
    line: `${box(3, 4, 18, 4.6, 1.2)}M4.8 8.6V18a2 2 0 0 0 2 2h10.4a2 2 0 0 0 2-2V8.6M9.8 12.6h4.4`,
  },
  feedback: {
    line: "M5.3 3.8h13.4A2.3 2.3 0 0 1 21 6.1v8.6a2.3 2.3 0 0 1-2.3 2.3h-6L8 20.8V17H5.3A2.3 2.3 0 0 1 3 14.7V6.1a2.3 2.3 0 0 1 2.3-2.3ZM7.6 8.6h8.8M7.6 12.2h5.4",
  },
  task: {
    line: `M8.4 4.8H6.5a2 2 0 0 0-2 2V19a2 2 0 0 0 2 2h11a2 2 0 0 0 2-2V6.8a2 2 0 0 0-2-2h-1.9${box(8.4, 2.9, 7.2, 3.8, 1.1)}M7.9 12.2l1.4 1.4 2.6-2.7M14.4 12.3h1.9M8 17.2h8.3`,
  },
  logout: {
    line: "M10.5 3.5H6a2 2 0 0 0-2 2v13a2 2 0 0 0 2 2h4.5M9.7 12h11.1M16.7 7.8l4.2 4.2-4.2 4.2",
  },
  external: {
    line: "M11 5H6a2 2 0 0 0-2 2v11a2 2 0 0 0 2 2h11a2 2 0 0 0 2-2v-5M14.6 3.5h5.9v5.9M20.2 3.8l-9 9",
  },
  globe: {
    line: `${circle(12, 12, 9)}M12 3c4.9 5.2 4.9 12.8 0 18-4.9-5.2-4.9-12.8 0-18ZM3 12h18M4.5 7.3h15M4.5 16.7h15`,
  },
  phone: {
    line: `${box(6.3, 2.6, 11.4, 18.8, 2.6)}M10.9 5.6h2.2M10 18.5h4`,
  },
  switch: {
    line: "M3.7 8h16.4M16.3 4.2 20.1 8l-3.8 3.8M20.3 16H3.9M7.7 12.2 3.9 16l3.8 3.8",
  },
  moon: {
    line: "M20.3 14.4A8.7 8.7 0 1 1 9.6 3.7a7 7 0 0 0 10.7 10.7Z",
  },
  sun: {
    line: `${circle(12, 12, 4.1)}M12 2.5v2.1M12 19.4v2.1M2.5 12h2.1M19.4 12h2.1M5.3 5.3l1.5 1.5M17.2 17.2l1.5 1.5M5.3 18.7l1.5-1.5M17.2 6.8l1.5-1.5`,
  },
  queue: {
    line: `M4 5.7h16M4 12h16M4 18.3h7.5${circle(17.6, 18.2, 2.4)}`,
  },
  clock: {
    line: `${circle(12, 12, 9)}M12 6.9v5.3l3.5 2.1`,
  },
  upload: {
    line: `M12 15.5V4M7.6 8.2 12 3.8l4.4 4.4${tray}`,
  },
  download: {
    line: `M12 3.8v11.5M7.6 11.1l4.4 4.4 4.4-4.4${tray}`,
  },
  plus: {
    line: "M12 4.5v15M4.5 12h15",
  },
  arrow: {
    line: "M4 12h15.7M13.7 5.8l6.2 6.2-6.2 6.2",
  },
  play: {
    fill: "M7 5.1v13.8a1.2 1.2 0 0 0 1.8 1l11.3-6.9a1.2 1.2 0 0 0 0-2L8.8 4.1a1.2 1.2 0 0 0-1.8 1Z",
  },
  more: {
    fill: circle(5, 12, 1.8) + circle(12, 12, 1.8) + circle(19, 12, 1.8),
  },
  check: {
    line: "M4.5 12.6l4.9 4.9L19.5 7",
  },
  trash: {
    line: "M3.8 6.4h16.4M8.8 6.4V4.3a1.3 1.3 0 0 1 1.3-1.3h3.8a1.3 1.3 0 0 1 1.3 1.3v2.1M5.8 6.4l.8 12.7a2 2 0 0 0 2 1.9h6.8a2 2 0 0 0 2-1.9l.8-12.7M10 10.6v6.2M14 10.6v6.2",
  },
  menu: {
    line: "M4 6h16M4 12h10.5M4 18h16",
  },
  expand: {
    line: "M9 3.5H3.5V9M15 3.5h5.5V9M9 20.5H3.5V15M15 20.5h5.5V15",
  },
  panel: {
    line: `${box(3, 4, 18, 16, 2.6)}M15.6 4v16`,
  },
} satisfies Record<string, Glyph>;
