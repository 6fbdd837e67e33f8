import { type Colour, css, mix, scale, tone, white } from "../renderer/colour";
import { fall, flow, ramp, spot, sweep } from "../renderer/paint";
import { dots } from "../renderer/sculpt";
import { backdrops } from "./backdrops";
import { floor, lines, skyline } from "./buildings";
import { bokeh, clouds, mist, rays, type Scene, type Setting, sky, sun, water } from "./scenery";

/** A tall window with curtains, and green outside. */
function window({ pen, mood, random }: Scene, x: number, width: number, wall: Colour) {
  spot(pen, x + width / 2, 0.32, width * 1.7, 0.6, mood.glow, 0.6);
  pen.fillStyle = fall(
    pen,
    0.08,
    0.6,
    css(mix(mood.sky[1], white, 0.5)),
    css(mix(mood.sky[2], white, 0.5)),
  );
  pen.fillRect(x, 0.08, width, 0.5);
  for (let leaf = 0; leaf < 14; leaf++)
    spot(
      pen,
      x + random.next() * width,
      random.between(0.35, 0.58),
      0.07,
      0.06,
      tone(0.66, 0.09, 140),
      0.5,
    );
  pen.strokeStyle = css(mix(wall, white, 0.6));
  pen.lineWidth = 0.014;
  pen.strokeRect(x, 0.08, width, 0.5);
  pen.lineWidth = 0.007;
  pen.stroke(flow(dots`${x + width / 2} 0.08, ${x + width / 2} 0.58`));
  pen.stroke(flow(dots`${x} 0.27, ${x + width} 0.27`));
  for (const [at, turn] of dots`${x - 0.02} 1, ${x + width + 0.02} -1`) {
    pen.fillStyle = sweep(
      pen,
      at - 0.05,
      at + 0.05,
      css(mix(wall, white, 0.55), 0.95),
      css(mix(wall, white, 0.2), 0.95),
      css(mix(wall, white, 0.6), 0.95),
    );
    pen.fill(
      flow(
        dots`${at - 0.05} 0.04, ${at + 0.05} 0.04, ${at + 0.05 + turn * 0.01} 0.4, ${at + 0.06} 0.7, ${at - 0.06} 0.7, ${at - 0.05 - turn * 0.01} 0.4`,
        true,
      ),
    );
  }
}

function bookshelves({ pen, random }: Scene, x: number) {
  for (let shelf = 0; shelf < 3; shelf++) {
    const y = 0.2 + shelf * 0.16;
    pen.fillStyle = css(tone(0.5, 0.06, 55));
    pen.fillRect(x - 0.16, y, 0.32, 0.012);
    for (let book = 0; book < 11; book++) {
      const tall = random.between(0.05, 0.1);
      if (random.chance(0.2)) continue;
      pen.fillStyle = css(tone(random.between(0.45, 0.8), 0.07, random.between(0, 360)));
      pen.fillRect(x - 0.15 + book * 0.026, y - tall, 0.022, tall);
    }
  }
}

/** Under a roof, or before a painted ground. */
export const indoors = {
  room: {
    back(scene) {
      const { pen, wide, mood, random } = scene;
      const hue = random.between(20, 110),
        wall = tone(0.8, 0.035, hue);
      pen.fillStyle = ramp(
        pen,
        [0, 0],
        [wide, 0.8],
        [0, css(mix(wall, mood.glow, 0.4))],
        [1, css(scale(mix(wall, mood.sky[0], 0.2), 0.62))],
      );
      pen.fillRect(0, 0, wide, 1);
      const x = wide * (mood.sun[0] < 0.5 ? 0.06 : 0.6),
        width = Math.min(0.42, wide * 0.36);
      window(scene, x, width, wall);
      bookshelves(scene, wide * (mood.sun[0] < 0.5 ? 0.74 : 0.2));
      floor(scene, 0.74, tone(0.42, 0.06, 50), tone(0.6, 0.06, 60));
      lines(scene, 0.74, tone(0.3, 0.05, 50), 0.3);
      pen.fillStyle = css(mood.glow, 0.22);
      pen.fill(
        flow(dots`${x + 0.05} 0.8, ${x + width} 0.8, ${x + width + 0.25} 1, ${x + 0.2} 1`, true),
      );
      rays(scene, 0.1);
    },
  },

  /** High above a city, behind a wall of glass. */
  office: {
    wet: 0.3,
    back(scene) {
      const { pen, wide, mood } = scene;
      sky(scene, 0.75);
      sun(scene, 0.04);
      clouds(scene, 0.3, 4, 0.08);
      skyline(scene, 0.8, 0.34, 0.6, tone(0.48, 0.05, 250));
      mist(scene, 0.74, 0.4);
      skyline(scene, 0.86, 0.26, 0.2, tone(0.36, 0.05, 250));
      const frame = mix(tone(0.24, 0.015, 60), mood.sky[0], 0.15);
      pen.fillStyle = css(frame);
      for (const at of [0.02, 0.35, 0.68, 0.99]) pen.fillRect(wide * at - 0.007, 0, 0.014, 0.84);
      pen.fillRect(0, 0.22, wide, 0.008);
      pen.fillStyle = fall(pen, 0.8, 1, css(mix(frame, mood.glow, 0.25)), css(scale(frame, 0.5)));
      pen.fillRect(0, 0.8, wide, 0.2);
      pen.fillStyle = ramp(
        pen,
        [0, 0],
        [wide, 0.8],
        [0, css(white, 0.16)],
        [0.3, css(white, 0)],
        [0.5, css(white, 0.1)],
        [0.7, css(white, 0)],
      );
      pen.fillRect(0, 0, wide, 0.8);
    },
  },

  stage: {
    wet: 0.45,
    back(scene) {
      const { pen, wide, random } = scene;
      const hue = random.between(220, 380),
        main = tone(0.6, 0.2, hue),
        second = tone(0.7, 0.16, hue + 90);
      pen.fillStyle = fall(pen, 0, 0.75, css(scale(main, 0.04)), css(scale(main, 0.22)));
      pen.fillRect(0, 0, wide, 1);
      for (let panel = 0; panel < 9; panel++) {
        const x = wide * (0.5 + (panel - 4) * 0.13),
          tall = 0.5 - Math.abs(panel - 4) * 0.05;
        pen.fillStyle = fall(
          pen,
          0.7 - tall,
          0.7,
          css(mix(main, second, panel / 8), 0.05),
          css(mix(main, second, panel / 8), 0.85),
        );
        pen.fillRect(x - wide * 0.055, 0.7 - tall, wide * 0.11, tall);
      }
      pen.save();
      pen.globalCompositeOperation = "screen";
      for (let beam = 0; beam < 9; beam++) {
        const x = (beam / 8) * wide,
          to = wide / 2 + random.between(-0.5, 0.5) * wide,
          colour = random.pick([main, second, tone(0.95, 0.04, 80)]);
        pen.fillStyle = ramp(pen, [x, 0], [to, 0.9], [0, css(colour, 0.6)], [1, css(colour, 0)]);
        pen.beginPath();
        pen.moveTo(x - 0.006, -0.01);
        pen.lineTo(x + 0.006, -0.01);
        pen.lineTo(to + 0.12, 0.95);
        pen.lineTo(to - 0.12, 0.95);
        pen.fill();
      }
      pen.restore();
      water(scene, 0.72, scale(main, 0.08));
    },
    front(scene) {
      bokeh(
        scene,
        [tone(0.9, 0.1, 80), tone(0.8, 0.15, 330), tone(0.8, 0.12, 230)],
        20,
        [0, 0.95],
        0.012,
        0.4,
      );
    },
  },

  studio: {
    wet: 0.12,
    back(scene) {
      const { pen, wide, mood, random } = scene;
      const { ground = random.between(0, 360) } = scene;
      const isWhite = ground === "white",
        paper = isWhite ? tone(0.94, 0.004, 250) : tone(0.78, 0.07, ground);
      pen.fillStyle = ramp(
        pen,
        [0, 0],
        [0, 1],
        [0, css(scale(paper, 0.78))],
        [0.62, css(paper)],
        [0.8, css(mix(paper, white, 0.2))],
        [1, css(scale(paper, 0.85))],
      );
      pen.fillRect(0, 0, wide, 1);
      const shape = random.pick(["disc", "arch", "hills", "drapes", "window"] as const);
      if (!isWhite) backdrops[shape](scene, ground);
      spot(pen, mood.sun[0] * wide, 0.1, 0.9, 0.7, white, 0.3);
    },
  },

  /** A photographer's painted canvas, dark at its edges. */
  canvas: {
    back(scene) {
      const { pen, wide, random, ground = random.pick([40, 60, 230, 250, 160]) } = scene;
      const hue = ground === "white" ? 250 : ground;
      const cloth = tone(0.4, 0.025, hue);
      pen.fillStyle = css(scale(cloth, 0.5));
      pen.fillRect(0, 0, wide, 1);
      spot(pen, wide * 0.5, 0.42, 0.62, 0.62, tone(0.6, 0.03, hue), 0.9);
      for (let stroke = 0; stroke < 130; stroke++)
        spot(
          pen,
          random.next() * wide,
          random.next(),
          random.between(0.04, 0.16),
          random.between(0.03, 0.09),
          random.chance(0.5) ? scale(cloth, 0.5) : mix(cloth, white, 0.18),
          0.13,
        );
    },
  },
} satisfies Record<string, Setting>;
