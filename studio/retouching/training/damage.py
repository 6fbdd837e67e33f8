"""Trains the network that finds damage on old photos, on photos that it damages itself."""

import math
import random
from collections import deque
from random import choice, gauss, randint, uniform

import numpy as np
import torch
import torch.nn.functional as F
from PIL import Image, ImageDraw, ImageFilter
from torch import nn

from trainer import chance, photos_in, shot, train, wishes

# The side of the squares that it learns from.
side = 128


class Damage(nn.Module):
    """Tells how surely each dot is damaged: 0 is as likely as not.

    It looks at half the size, then at ever smaller copies, and brings what it saw there back up.
    """

    def __init__(self, widths=(24, 32, 48, 64)):
        super().__init__()
        self.down = nn.ModuleList(map(look, (12, *widths), widths))
        back = widths[::-1]
        self.up = nn.ModuleList(look(far + near, near) for far, near in zip(back, back[1:]))
        self.tell = nn.Conv2d(widths[0], 4, 3, padding=1)

    def forward(self, photo):
        sights = [self.down[0](F.pixel_unshuffle(photo, 2))]
        for step in self.down[1:]:
            sights.append(step(F.max_pool2d(sights[-1], 2)))
        seen = sights.pop()
        for step in self.up:
            seen = step(torch.cat([F.interpolate(seen, scale_factor=2.0), sights.pop()], 1))
        return F.pixel_shuffle(self.tell(seen), 2)


def look(given, told):
    return nn.Sequential(*layer(given, told), *layer(told, told))


def layer(given, told):
    return nn.Conv2d(given, told, 3, padding=1, bias=False), nn.BatchNorm2d(told), nn.ReLU()


def loss_of(sure, damaged):
    """Most dots are whole, so the few that are not count for more."""
    wrong = F.binary_cross_entropy_with_logits(sure, damaged, reduction="none")
    found = sure.sigmoid()
    shared = (2 * (found * damaged).sum() + 20) / ((found + damaged).sum() + 20)
    return (wrong * (1 + 1.5 * damaged)).mean() + 0.5 * (1 - shared)


def examples_of(photos):
    """Gives damaged squares and where their damage is.

    To damage one takes longer than to learn from it, so each is seen more than once.
    """
    kept = deque(maxlen=2400)

    def pick():
        one = kept[-randint(1, min(60, len(kept)))] if chance(0.5) else choice(kept)
        one = one.flip([across for across in (1, 2) if chance(0.5)])
        return one.transpose(1, 2) if chance(0.2) else one

    def examples():
        for _ in range(5 if kept else 80):
            kept.append(example(choice(photos)))
        picked = torch.stack([pick() for _ in range(8)]).float() / 255
        return picked[:, :3], picked[:, 3:]

    return examples


def example(photo):
    """A damaged square, with its damage as a fourth part. Some stay whole: that is learned too."""
    whole = aged(square(photo))
    damaged = whole
    if chance(0.72):
        for harm, share in ((scratches, 0.7), (dust, 0.45), (fold, 0.38), (flakes, 0.22)):
            if chance(share):
                damaged = harm(damaged)
    # What nobody sees is no damage.
    apart = np.abs(damaged - whole).max(2, keepdims=True)
    damage = np.clip((apart - 0.05) / 0.05, 0, 1)
    both = np.concatenate([shot(damaged), damage], 2)
    return torch.from_numpy((both * 255).astype(np.uint8)).permute(2, 0, 1)


def square(photo):
    """A part of the photo, at one of the sizes at which the studio looks at photos."""
    longest, shortest = max(photo.size), min(photo.size)
    size = uniform(550, 1150) if longest > 500 else longest * uniform(1, 1.5)
    scale = max(min(size / longest, 1.5), (side + 4) / shortest)
    part = side / scale
    left, top = uniform(0, photo.width - part), uniform(0, photo.height - part)
    way = Image.BICUBIC if scale > 1 else Image.LANCZOS
    cut = photo.resize((side, side), way, (left, top, left + part, top + part), reducing_gap=2.0)
    if chance(0.2):
        cut = cut.filter(ImageFilter.GaussianBlur(uniform(0.3, 1.2)))
    return np.asarray(cut, np.float32) / 255


def aged(picture):
    """Most old photos are grey, many are pale or yellow."""
    grey = (picture @ np.float32([0.3, 0.59, 0.11]))[..., None]
    colour = random.choices([0, 0.4, 1], [6, 1, 3])[0]
    picture = (grey + (picture - grey) * colour) ** uniform(0.75, 1.35)
    if chance(0.6):
        darkest, lightest = uniform(0, 0.25), uniform(0.7, 1)
        picture = darkest + picture * (lightest - darkest)
    if chance(0.35):
        picture = picture * np.float32([1, uniform(0.85, 0.97), uniform(0.62, 0.88)])
    return picture


def scratches(picture):
    for _ in range(choice([1, 1, 2, 3, 5])):
        width = choice([uniform(0.5, 1.4), uniform(0.8, 2.4), uniform(2, 5.5)])
        # Films are scratched along their way.
        angle = uniform(0, math.tau) if chance(0.6) else math.pi / 2 + gauss(0, 0.06)
        bend = 0 if chance(0.45) else choice([0.02, 0.06, 0.2])
        start = uniform(-10, side + 10), uniform(-10, side + 10)
        way = wander(start, angle, uniform(60, 420), bend)
        cover = line(way, width)
        if chance(0.5):
            cover = cover * np.clip((clouds(uniform(4, 40)) - uniform(0, 0.45)) * 6, 0, 1)
        if chance(0.4):
            cover = cover * uniform(0.35, 0.9)
        if chance(0.3):
            cover = soft(cover, uniform(0.4, 1.2))
        picture = lay(picture, cover, bare())
        if width > 2 and chance(0.35):
            # Paper that stands up throws a shadow.
            aside = uniform(0.3, 0.7) * width
            shadow = line([(x + aside, y + width / 2) for x, y in way], 0.4 * width)
            picture = lay(picture, shadow * uniform(0.2, 0.6), 0)
    return picture


def dust(picture):
    """Grains, and a few hairs."""
    largest = choice([1, 2, 4])

    def paint(pen):
        for _ in range(choice([3, 8, 20, 45])):
            x, y = uniform(0, side), uniform(0, side)
            if chance(0.2):
                hair = wander((x, y), uniform(0, math.tau), uniform(6, 26), 0.25, steps=10)
                stroke(pen, hair, uniform(0.5, 1.4))
            else:
                size, corners = uniform(0.4, 1) * largest, randint(5, 9)
                turns = [math.tau * corner / corners for corner in range(corners)]
                edge = [(size * uniform(0.4, 1), turn) for turn in turns]
                grain = [(x + far * math.cos(turn), y + far * math.sin(turn)) for far, turn in edge]
                pen.polygon(enlarged(grain), fill=randint(140, 255))

    return lay(picture, drawn(paint), bare())


def fold(picture):
    """A crease: light falls on its two sides unlike, and the picture crumbles along it."""
    angle = choice([0, math.pi / 2, uniform(0, math.pi)]) + gauss(0, 0.04)
    down, right = np.mgrid[:side, :side].astype(np.float32)
    right, down = right - uniform(15, side - 15), down - uniform(15, side - 15)
    along = right * math.cos(angle) + down * math.sin(angle)
    apart = down * math.cos(angle) - right * math.sin(angle)
    apart = apart + uniform(0, 3) * np.sin(along / uniform(15, 70) + uniform(0, 6))
    apart = apart + (clouds(7) - 0.5) * uniform(0, 3)
    one = uniform(-0.4, 0.4) * np.exp(-np.abs(apart) / uniform(2, 11))
    other = uniform(-0.4, 0.3) * np.exp(-np.abs(apart) / uniform(2, 11))
    light = np.where(apart < 0, one, other) * (0.6 + 0.8 * clouds(40))
    picture = lay(picture, np.maximum(-light, 0), 0)
    picture = lay(picture, 0.8 * np.maximum(light, 0), 1)
    width = uniform(0.4, 4.5) * (0.3 + 1.4 * clouds(uniform(2.5, 9)))
    crumbs = np.clip((width - np.abs(apart)) * 1.3, 0, 1)
    crumbs = crumbs * np.clip((clouds(uniform(5, 30)) + uniform(-0.4, 0.6)) * 4, 0, 1)
    return lay(picture, crumbs * uniform(0.6, 1), bare() if chance(0.8) else uniform(0.05, 0.3))


def flakes(picture):
    """Where the picture came off its paper."""
    ragged = 0.65 * clouds(uniform(5, 12)) + 0.35 * clouds(3)
    down, right = np.mgrid[:side, :side]
    cover = np.zeros((side, side), np.float32)
    for _ in range(choice([1, 2, 3])):
        across = (right - uniform(0, side)) * uniform(0.6, 1.3)
        far = np.hypot(across, down - uniform(0, side)) / uniform(4, 17)
        cover = np.maximum(cover, np.clip((1.25 - far - 0.9 * ragged) * 5, 0, 1))
    return lay(picture, cover, bare())


def bare():
    """What shows under a picture: mostly white paper, seldom something dark."""
    light = random.choices([uniform(0.82, 1), uniform(0, 0.2), uniform(0.3, 0.8)], [72, 18, 10])[0]
    return light * np.float32([1, uniform(0.94, 1), uniform(0.82, 1)])


def lay(picture, cover, colour):
    cover = cover[..., None]
    return picture * (1 - cover) + colour * cover


def clouds(size):
    """Light and dark patches of about this size, from 0 to 1."""
    count = max(2, int(side / size) + 2)
    dots = Image.fromarray((np.random.rand(count, count) * 255).astype(np.uint8))
    return np.asarray(dots.resize((side, side), Image.BICUBIC), np.float32) / 255


def wander(start, angle, length, bend, steps=24):
    (x, y), turn = start, 0
    way = [start]
    for _ in range(steps):
        turn = turn * 0.8 + gauss(0, bend)
        angle += turn
        x, y = x + math.cos(angle) * length / steps, y + math.sin(angle) * length / steps
        way.append((x, y))
    return way


def drawn(paint):
    """Covers what is painted. It is painted four times as large, for soft edges."""
    sheet = Image.new("L", (4 * side, 4 * side))
    paint(ImageDraw.Draw(sheet))
    return np.asarray(sheet.reduce(4), np.float32) / 255


def line(way, width):
    return drawn(lambda pen: stroke(pen, way, width))


def stroke(pen, way, width):
    pen.line(enlarged(way), fill=255, width=max(1, round(4 * width)), joint="curve")


def enlarged(places):
    return [(4 * x, 4 * y) for x, y in places]


def soft(cover, size):
    dots = Image.fromarray((cover * 255).astype(np.uint8))
    return np.asarray(dots.filter(ImageFilter.GaussianBlur(size)), np.float32) / 255


if __name__ == "__main__":
    asked = wishes(__doc__, minutes=60)
    net = Damage()
    if asked.start:
        net.load_state_dict(torch.load(asked.start, weights_only=True))
    train(net, "damage", examples_of(photos_in(asked.photos)), loss_of, 1.5e-3, asked)
