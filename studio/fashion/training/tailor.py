"""Trains the network that tells from an outline what a garment is and where its places lie."""

import random
import sys
from multiprocessing import Pool
from pathlib import Path

import numpy as np
import torch
import torch.nn.functional as F
from PIL import Image
from torch import nn

import outlines

sys.path.append(str(Path(__file__).parents[2] / "retouching/training"))
from trainer import train, wishes

many = len(outlines.places)


def layer(given, told, stride=1, size=3):
    whole = nn.Conv2d(given, told, size, stride, size // 2, bias=False)
    return nn.Sequential(whole, nn.BatchNorm2d(told), nn.ReLU())


class Tailor(nn.Module):
    """Tells how surely an outline is of each kind and has sleeves, then where each place lies.

    It looks at ever smaller copies, and says for each dot of a larger one how likely a place is.
    """

    def __init__(self):
        super().__init__()
        self.down = nn.ModuleList(
            [
                nn.Sequential(layer(1, 16, 2, 5), layer(16, 32, 2), layer(32, 32)),
                nn.Sequential(layer(32, 64, 2), layer(64, 64)),
                nn.Sequential(layer(64, 96, 2), layer(96, 96), layer(96, 96)),
            ]
        )
        self.up = nn.ModuleList([layer(96 + 64, 64), layer(64 + 32, 48)])
        self.places = nn.Conv2d(48, many, 1)
        self.kind = nn.Sequential(
            nn.Dropout(0.3), nn.Linear(96 + 64, 64), nn.ReLU(), nn.Dropout(0.3), nn.Linear(64, 6)
        )
        side = outlines.side // 4
        at = (torch.arange(side) + 0.5) / side
        dots = torch.stack([at.repeat(side), at.repeat_interleave(side)], 1)
        self.register_buffer("dots", dots, persistent=False)

    def forward(self, outline):
        fine = self.down[0](outline)
        middle = self.down[1](fine)
        rough = self.down[2](middle)
        back = self.up[0](torch.cat([F.interpolate(rough, scale_factor=2.0), middle], 1))
        seen = self.up[1](torch.cat([F.interpolate(back, scale_factor=2.0), fine], 1))
        kind = self.kind(torch.cat([rough.mean((2, 3)), back.amax((2, 3))], 1)).float()
        likely = self.places(seen).float().flatten(2).softmax(2)
        places = likely @ self.dots
        if self.training:
            spread = (likely @ self.dots**2 - places**2).sum(2)
            told = [kind, places.flatten(1), spread]
        else:
            told = [kind[:, :5].softmax(1), kind[:, 5:].sigmoid(), places.flatten(1)]
        return torch.cat(told, 1)[:, :, None, None]


def loss_of(told, wanted):
    """Each outline counts for what is known of it."""
    kind, has_sleeves, places, weight = wanted
    told = told[:, :, 0, 0]
    found, spread = told[:, 6 : 6 + 2 * many].reshape(-1, many, 2), told[:, 6 + 2 * many :]
    is_known = ~places[..., 0].isnan()
    off = (found - places)[is_known].abs().sum(1) + 0.5 * spread[is_known].clamp(min=1e-6).sqrt()
    wrong = F.cross_entropy(told[:, :5], kind, reduction="none", label_smoothing=0.05)
    is_told = has_sleeves >= 0
    sleeves = F.binary_cross_entropy_with_logits(told[is_told, 5], has_sleeves[is_told])
    return 10 * off.mean() + (wrong * weight).sum() / weight.sum() + 0.3 * sleeves


def crooked(outline):
    """Turned, leaned, larger or smaller, perhaps mirrored, and bent."""
    count = len(outline)
    turn, grown, stretched, lean = (torch.randn(count) * by for by in (0.15, 0.05, 0.07, 0.05))
    grown, stretched = 1 + grown, 1 + stretched
    side = torch.where(torch.rand(count) < 0.5, -1.0, 1.0)
    cos, sin = turn.cos() * grown, turn.sin() * grown
    across = torch.stack([cos * side, lean * grown - sin, torch.randn(count) * 0.03], 1)
    down = torch.stack([sin * stretched * side, cos * stretched, torch.randn(count) * 0.03], 1)
    dots = F.affine_grid(torch.stack([across, down], 1), outline.shape, align_corners=False)
    waves = torch.randn(count, 2, 4, 4) * 0.035
    bent = F.interpolate(waves, outline.shape[2:], mode="bicubic", align_corners=False)
    return F.grid_sample(outline, dots + bent.permute(0, 2, 3, 1), align_corners=False)


def half(outline):
    """Part of a garment is none."""
    high, wide = outline.shape
    x, lean = random.uniform(0.35, 0.6), random.uniform(-0.15, 0.15)
    rest = np.arange(wide) > wide * (x + lean * (np.arange(high)[:, None] / high - 0.5))
    cut = Image.fromarray((outline * rest * 255).astype(np.uint8))
    left, top, right, foot = cut.getbbox() or (0, 0, wide, high)
    room = 0.54 * max(right - left, foot - top)
    x, y = (left + right) / 2, (top + foot) / 2
    square = (x - room, y - room, x + room, y + room)
    return np.asarray(cut.transform(outline.shape, Image.EXTENT, square, Image.BILINEAR)) > 127


def drawn(seed):
    random.seed(seed)
    found = zip(*(outlines.draw() for _ in range(500)))
    return [np.stack(values) for values in found]


def examples_of(file, processes, count=24_000):
    """Drawn ones teach the places, real ones what garments are."""
    with Pool(processes) as pool:
        parts = zip(*pool.imap(drawn, random.sample(range(10**6), count // 500)))
        cover, kind, places = (torch.from_numpy(np.concatenate(part)) for part in parts)
    real = np.load(file)
    is_seen = ~real["is_aside"]
    whole = np.unpackbits(real["outline"][is_seen], axis=2)
    halves = np.stack([half(whole[at]) for at in random.sample(range(len(whole)), 250)])
    real_cover = torch.from_numpy(np.concatenate([whole, halves]))

    def known(name, of_halves):
        values = real[name][is_seen]
        more = np.full((len(halves), *values.shape[1:]), of_halves, values.dtype)
        return torch.from_numpy(np.concatenate([values, more]).astype(np.float32))

    real_kind = known("kind", outlines.kinds.index("other")).long()
    real_sleeves, real_places = known("sleeves", -1), known("places", np.nan)
    [marked] = torch.nonzero(~real_places[:, 8, 0].isnan(), as_tuple=True)
    # Kinds of which there are few come more often.
    share = 1 / torch.bincount(real_kind).float().sqrt()[real_kind]
    sleeve = outlines.places.index("sleeveL")

    def examples():
        some = torch.randint(len(cover), (40,))
        few = marked[torch.randint(len(marked), (8,))]
        many = torch.multinomial(share, 48, True)
        straight = torch.cat([cover[some] / 255, real_cover[few].float()])[:, None]
        there = torch.cat([places[some], real_places[few]])
        if random.random() < 0.5:
            straight = straight.flip(3)
            there = there[:, outlines.mirrored] * torch.tensor([-1.0, 1]) + torch.tensor([1.0, 0])
        has_sleeves = ~places[some, sleeve, 0].isnan()
        own_sleeves = torch.where(kind[some] < 2, has_sleeves.float(), torch.tensor(-1.0))
        weight = torch.cat([torch.full((40,), 0.2), torch.full((8,), 0.2), torch.ones(48)])
        nowhere = torch.full((48, *places.shape[1:]), torch.nan)
        wanted = (
            torch.cat([kind[some], real_kind[few], real_kind[many]]),
            torch.cat([own_sleeves, real_sleeves[few], real_sleeves[many]]),
            torch.cat([there, nowhere]),
            weight,
        )
        seen = crooked(real_cover[many].float()[:, None])
        return torch.cat([straight, seen]), wanted

    return examples


if __name__ == "__main__":
    asked = wishes(__doc__, minutes=30, photos=False)
    net, rate = Tailor(), 2e-3
    if asked.start:
        net.load_state_dict(torch.load(asked.start))
        rate = 5e-4
    real = Path(__file__).with_name("outlines.npz")
    train(net, "tailor", examples_of(real, asked.processes), loss_of, rate, asked)
