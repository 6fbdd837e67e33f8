"""Trains the network that doubles photos and makes them clear, on photos that it blurs itself."""

import json
import math
import random
from random import choice, randint, uniform

import numpy as np
import torch
import torch.nn.functional as F
from PIL import Image, ImageDraw, ImageFilter, ImageFont
from torch import nn

from trainer import chance, photos_in, shot, train, wishes

# The side of the clear squares that it learns from, and what lies around them for the blur.
side = 96
rim = 12


class Clear(nn.Module):
    """Gives a photo of twice the size, without its blur, its grain and the blocks of its file."""

    # How many parts each layer is given and tells, and its size. The names came with the weights.
    layers = {
        "F_m1": (3, 64, 3),
        "F_0": (64, 64, 3),
        "F_1_1": (64, 4, 3),
        "LFF_1": (68, 64, 1),
        "F_2_1": (64, 4, 3),
        "LFF_2": (68, 64, 1),
        "GFF_1": (128, 64, 1),
        "GFF_2": (64, 64, 3),
        "UPN1": (64, 64, 5),
        "UPN2": (64, 32, 3),
        "UPN3": (32, 12, 3),
        "SR": (12, 3, 3),
    }

    def __init__(self):
        super().__init__()
        self.convs = nn.ModuleDict(
            {
                name: nn.Conv2d(given, told, size, padding=size // 2)
                for name, (given, told, size) in self.layers.items()
            }
        )

    def forward(self, photo):
        see = self.convs
        first = see["F_m1"](photo)
        start = see["F_0"](first)
        one = self.refine(start, "F_1_1", "LFF_1")
        two = self.refine(one, "F_2_1", "LFF_2")
        seen = first + see["GFF_2"](see["GFF_1"](torch.cat([one, two], 1)))
        seen = see["UPN2"](see["UPN1"](seen).relu()).relu()
        return see["SR"](F.interpolate(see["UPN3"](seen), scale_factor=2.0))

    def refine(self, seen, look, join):
        more = self.convs[look](seen).relu()
        return seen + self.convs[join](torch.cat([seen, more], 1))


def weights_in(start):
    """Of a file of ours, or of the folder `models/x2` of the package that it grew from."""
    if start.is_file():
        return torch.load(start, weights_only=True)
    (group,) = json.loads((start / "model.json").read_text())["weightsManifest"]
    content = b"".join((start / path).read_bytes() for path in group["paths"])
    numbers, weights = np.frombuffer(content, np.float32).copy(), {}
    for entry in group["weights"]:
        layer, kind = entry["name"].split("/")
        mine, numbers = np.split(numbers, [math.prod(entry["shape"])])
        values = torch.from_numpy(mine).reshape(entry["shape"])
        if kind == "kernel":
            weights[f"convs.{layer}.weight"] = values.permute(3, 2, 0, 1)
        else:
            weights[f"convs.{layer}.bias"] = values
    return weights


def loss_of(found, clear):
    """How far the dots are off, and how far their edges: these are to stay sharp."""
    wrong = found - clear
    edges = [torch.diff(wrong, dim=across) for across in (2, 3)]
    return off(wrong) + 0.5 * sum(map(off, edges))


def off(wrong):
    return (wrong.square() + 1e-6).sqrt().mean()


def examples_of(photos):
    """Gives small blurred squares, and what they should become."""
    return lambda: map(torch.stack, zip(*(example(choice(photos)) for _ in range(4))))


def example(photo):
    whole = square(photo)
    if chance(0.07):
        whole = written(whole)
    if chance(0.2):
        whole = whole.convert("L").convert("RGB")
    whole = whole.rotate(choice([0, 90, 180, 270]))
    # What was scaled down is still a little softer than a clear photo.
    clear = parts_of(whole.filter(ImageFilter.UnsharpMask(1.3, 55, 0)))
    small = halved(blurred(parts_of(whole), lens()))
    given = torch.from_numpy(shot(small.permute(1, 2, 0).numpy())).permute(2, 0, 1)
    half = rim // 2
    return given[:, half:-half, half:-half], clear[:, rim:-rim, rim:-rim]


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
        colour = choice([(20, 20, 20), (245, 245, 245), tuple(random.choices(range(256), k=3))])
        place = randint(-10, 40), randint(-5, 80)
        pen.text(place, words, colour, ImageFont.truetype("DejaVuSans.ttf", randint(12, 40)))
    return picture


def lens():
    """How one photo spreads each dot: it is soft, out of focus, or was moved."""
    size = choice([uniform(0.5, 1.3), uniform(1, 2.6), uniform(1.8, 4)])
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


def halved(picture):
    """Cameras and programs do it in several ways."""
    if chance(0.1):
        return picture[:, ::2, ::2]
    return F.interpolate(picture[None], scale_factor=0.5, mode=choice(["area", "bicubic"]))[0]


if __name__ == "__main__":
    asked = wishes(__doc__, minutes=20)
    net = Clear()
    if asked.start:
        net.load_state_dict(weights_in(asked.start))
    train(net, "clear", examples_of(photos_in(asked.photos)), loss_of, 3e-4, asked)
