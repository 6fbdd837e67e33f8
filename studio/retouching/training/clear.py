"""Trains the network that takes grain and the blocks of files off photos that are blurred or not."""

import math
import random
from random import randint, uniform

import numpy as np
import torch
import torch.nn.functional as F
from PIL import Image, ImageDraw, ImageFont
from torch import nn

from sight import Sight, teach
from trainer import chance, shot

# The side of the squares that it learns from, and what lies around them for the blur.
side = 128
rim = 16


class Clear(Sight):
    """Gives a photo without its blur, its grain and the blocks of its file: it tells what to add."""

    def __init__(self):
        super().__init__(3, 3, (32, 48, 64, 80), layer)
        nn.init.zeros_(self.tell.weight)
        nn.init.zeros_(self.tell.bias)

    def forward(self, photo):
        return photo + super().forward(photo)


def layer(given, told, far=1):
    return nn.Conv2d(given, told, 3, padding=far, dilation=far), nn.LeakyReLU(0.1)


def loss_of(found, clear):
    """How far the dots are off, and how far their edges: these are to stay sharp."""
    wrong = found - clear
    edges = [torch.diff(wrong, dim=across) for across in (2, 3)]
    return off(wrong) + sum(map(off, edges))


def off(wrong):
    return (wrong.square() + 1e-6).sqrt().mean()


def examples_of(photos):
    """Gives blurred squares, and what they should become. Large photos show the most."""
    sizes = [photo.width * photo.height for photo in photos]

    def examples():
        return map(torch.stack, zip(*map(example, random.choices(photos, sizes, k=4))))

    return examples


def example(photo):
    whole = square(photo)
    if chance(0.07):
        whole = written(whole)
    if chance(0.1):
        whole = whole.convert("L").convert("RGB")
    whole = whole.rotate(random.choice([0, 0, 90, 180, 270]))
    if chance(0.5):
        whole = whole.transpose(Image.FLIP_LEFT_RIGHT)
    clear = parts_of(whole)
    given = clear if chance(0.08) else taken(clear)
    return given[:, rim:-rim, rim:-rim], clear[:, rim:-rim, rim:-rim]


def taken(clear):
    """As a phone takes it, or as it comes back from a chat: small, and made larger again."""
    if chance(0.55):
        return worn(blurred(clear, lens(3.4)))
    size = round(clear.shape[1] / uniform(1.3, 2.4))
    soft = blurred(clear, lens(1.5)) if chance(0.5) else clear
    return resized(worn(resized(soft, size, "area")), clear.shape[1], "bicubic").clamp(0, 1)


def worn(picture):
    return torch.from_numpy(shot(picture.permute(1, 2, 0).numpy())).permute(2, 0, 1)


def resized(picture, size, mode):
    return F.interpolate(picture[None], size=(size, size), mode=mode)[0]


def parts_of(picture):
    return torch.from_numpy(np.asarray(picture, np.float32) / 255).permute(2, 0, 1)


def square(photo):
    """A part of the photo, made smaller so that it is sharp. Mere sky teaches nothing."""
    whole = side + 2 * rim
    scale = uniform(0.45 if max(photo.size) > 700 else 0.75, 1)
    part = min(whole / scale, *photo.size)
    for _ in range(4):
        left, top = uniform(0, photo.width - part), uniform(0, photo.height - part)
        box = (left, top, left + part, top + part)
        cut = photo.resize((whole, whole), Image.LANCZOS, box)
        if np.std(cut) > 18:
            break
    return cut


def written(picture):
    """With letters on it: nothing else shows blur as plainly."""
    pen = ImageDraw.Draw(picture)
    for _ in range(3):
        words = "".join(random.choices("abcdefghikmnorstuvwxyzABEGHKMNRSTW0123456789 ", k=14))
        colour = random.choice(
            [(20, 20, 20), (245, 245, 245), tuple(random.choices(range(256), k=3))]
        )
        place = randint(-10, 60), randint(-5, 130)
        pen.text(place, words, colour, ImageFont.truetype("DejaVuSans.ttf", randint(12, 40)))
    return picture


def lens(most):
    """How one photo spreads each dot: it is soft, out of focus, or was moved."""
    size = uniform(0.4, most)
    angle = uniform(0, math.pi)
    down, right = np.mgrid[-10:11, -10:11]
    along = right * math.cos(angle) + down * math.sin(angle)
    across = down * math.cos(angle) - right * math.sin(angle)
    kind = random.random()
    if kind < 0.7:
        narrow = uniform(0.6, 1) if chance(0.4) else 1
        shares = np.exp(-(along**2 + (across / narrow) ** 2) / (2 * size**2))
    elif kind < 0.88:
        shares = np.clip(1.7 * size + 0.5 - np.hypot(along, across), 0, 1)
    else:
        shares = np.clip(1.2 - np.abs(across), 0, 1) * (np.abs(along) < max(1, 1.7 * size))
    return torch.from_numpy((shares / shares.sum()).astype(np.float32))


def blurred(picture, shares):
    more = F.pad(picture[:, None], [10] * 4, mode="reflect")
    return F.conv2d(more, shares[None, None])[:, 0]


if __name__ == "__main__":
    teach(Clear(), "clear", examples_of, loss_of, 1e-3, __doc__)
