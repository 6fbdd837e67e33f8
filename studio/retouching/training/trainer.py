"""What the training of both networks shares: photos, their wear, the steps, and the files."""

import argparse
import inspect
import io
import math
import random
import time
from itertools import count
from pathlib import Path

import numpy as np
import torch
from PIL import Image, ImageOps

# Values next to nothing would slow a processor down many times.
torch.set_flush_denormal(True)


def wishes(about, minutes):
    """What was asked for on the command line."""
    asked = argparse.ArgumentParser(description=about)
    asked.add_argument("photos", type=Path, help="a folder of photos, with all that is in it")
    asked.add_argument("--minutes", type=float, default=minutes, help="how long to train")
    asked.add_argument("--start", type=Path, help="weights to go on from")
    asked.add_argument("--to", type=Path, default=Path(), help="the folder for the results")
    return asked.parse_args()


def photos_in(folder):
    """All photos that are large enough to cut squares out of them."""
    kinds = {".jpg", ".jpeg", ".png", ".webp"}
    photos = []
    for file in sorted(folder.rglob("*")):
        if file.suffix.lower() not in kinds:
            continue
        photo = ImageOps.exif_transpose(Image.open(file)).convert("RGB")
        photo.thumbnail((1600, 1600))
        if min(photo.size) >= 200:
            photos.append(photo)
    if not photos:
        raise SystemExit(f"No photos of at least 200 dots to each side in {folder}")
    print(len(photos), "photos", flush=True)
    return photos


def chance(share):
    return random.random() < share


def shot(picture):
    """A picture as cameras and files leave it: with grain, and with the blocks of a JPEG."""
    if chance(0.6):
        picture = picture + grain(picture.shape) * random.uniform(0.004, 0.05)
    dots = (np.clip(picture, 0, 1) * 255).astype(np.uint8)
    if chance(0.7):
        file = io.BytesIO()
        Image.fromarray(dots).save(file, "JPEG", quality=random.randint(42, 95))
        dots = np.asarray(Image.open(file))
    return dots.astype(np.float32) / 255


def grain(shape):
    """That of film has one tone, and often covers more than a dot."""
    high, wide, parts = shape
    found = np.random.randn(high, wide, 1 if chance(0.6) else parts).astype(np.float32)
    if chance(0.45):
        found = (found + np.roll(found, 1, 0)) / math.sqrt(2)
        found = (found + np.roll(found, 1, 1)) / math.sqrt(2)
    return found


def train(net, name, examples, loss_of, rate, wishes):
    """Takes steps until the time is up, first boldly, then with more and more care."""
    # The order in which processors are quickest.
    net.to(memory_format=torch.channels_last).train()
    optimizer = torch.optim.AdamW(net.parameters(), lr=rate, weight_decay=1e-4)
    start, losses = time.monotonic(), []
    for step in count(1):
        part = (time.monotonic() - start) / (60 * wishes.minutes)
        if part >= 1:
            break
        care = min(1, step / 50) * (0.505 + 0.495 * math.cos(math.pi * part))
        for group in optimizer.param_groups:
            group["lr"] = rate * care
        given, wanted = examples()
        loss = loss_of(net(given), wanted)
        optimizer.zero_grad()
        loss.backward()
        torch.nn.utils.clip_grad_norm_(net.parameters(), 1)
        optimizer.step()
        losses.append(loss.item())
        if step % 50 == 0:
            print(f"{part:4.0%}  step {step}  loss {np.mean(losses[-50:]):.4f}", flush=True)
        if step % 500 == 0:
            save(net, name, wishes.to)
    save(net, name, wishes.to)


def save(net, name, folder):
    """The weights to go on from, and the network as the studio reads it."""
    torch.save(net.state_dict(), folder / f"{name}.pt")
    net.eval()
    sides = {2: "height", 3: "width"}
    # Newer versions would write it in two files.
    knows = inspect.signature(torch.onnx.export).parameters
    torch.onnx.export(
        net,
        torch.rand(1, 3, 64, 64),
        str(folder / f"{name}.onnx"),
        opset_version=13,
        input_names=["photo"],
        output_names=[name],
        dynamic_axes={"photo": sides, name: sides},
        **({"dynamo": False} if "dynamo" in knows else {}),
    )
    net.train()
