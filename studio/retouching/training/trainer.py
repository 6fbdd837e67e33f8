"""What the training of the networks shares: photos, their wear, the steps, and the files."""

import argparse
import inspect
import io
import math
import random
import tempfile
import time
from itertools import count
from pathlib import Path

import numpy as np
import torch
import torch.distributed as together
from PIL import Image, ImageOps
from torch.multiprocessing import start_processes

# Values next to nothing would slow a processor down many times.
torch.set_flush_denormal(True)


def wishes(about, minutes, photos=True):
    """What was asked for on the command line."""
    asked = argparse.ArgumentParser(description=about)
    if photos:
        asked.add_argument("photos", type=Path, help="a folder of photos, with all that is in it")
    asked.add_argument("--minutes", type=float, default=minutes, help="how long to train")
    asked.add_argument("--processes", type=int, default=4, help="how many learn side by side")
    asked.add_argument("--exact", action="store_true", help="for processors without bfloat16")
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
    return pressed(picture)


def pressed(picture):
    """Most pictures are kept as a JPEG."""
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
    """Lets several learn side by side, each from its own examples, and all from what each finds."""
    with tempfile.TemporaryDirectory() as folder:
        meeting = f"file://{folder}/meeting"
        given = (meeting, net, name, examples, loss_of, rate, wishes)
        start_processes(learn, given, wishes.processes, start_method="fork")


def learn(rank, meeting, net, name, examples, loss_of, rate, wishes):
    """Takes steps until the time is up, first boldly, then with more and more care."""
    torch.set_num_threads(1)
    for seed in (random.seed, np.random.seed, torch.manual_seed):
        seed(rank + int(time.time()))
    together.init_process_group("gloo", meeting, rank=rank, world_size=wishes.processes)
    # The order in which processors are quickest.
    net.to(memory_format=torch.channels_last).train()
    optimizer = torch.optim.AdamW(net.parameters(), lr=rate, weight_decay=1e-4)
    start, part, losses = time.monotonic(), 0, []
    for step in count(1):
        care = min(1, step / 100) * (0.505 + 0.495 * math.cos(math.pi * part))
        for group in optimizer.param_groups:
            group["lr"] = rate * care
        given, wanted = examples()
        # Fewer digits are enough to learn from, and take a quarter of the time.
        with torch.autocast("cpu", torch.bfloat16, enabled=not wishes.exact):
            told = net(given.contiguous(memory_format=torch.channels_last))
        loss = loss_of(told.float(), wanted)
        optimizer.zero_grad()
        loss.backward()
        torch.nn.utils.clip_grad_norm_(net.parameters(), 1)
        optimizer.step()
        losses.append(loss.item())
        if step % 10:
            continue
        # All have to stop at the same step, so they agree on the time as well.
        now = torch.tensor((time.monotonic() - start) / (60 * wishes.minutes))
        share([now, *(value for value in net.state_dict().values() if value.is_floating_point())])
        part = min(1, now.item())
        if rank == 0 and step % 50 == 0:
            print(f"{part:4.0%}  step {step}  loss {np.mean(losses[-50:]):.4f}", flush=True)
        if rank == 0 and (step % 250 == 0 or part == 1):
            save(net, name, wishes.to, given[:1])
        if part == 1:
            break


def share(values):
    """Gives all who learn the mean of what each of them has."""
    mean = torch.cat([value.flatten() for value in values])
    together.all_reduce(mean)
    mean /= together.get_world_size()
    for value, found in zip(values, mean.split([value.numel() for value in values])):
        value.copy_(found.view_as(value))


def save(net, name, folder, example):
    """The weights to go on from, and the network as the studio reads it."""
    torch.save(net.state_dict(), folder / f"{name}.pt")
    net.eval()
    sides = {2: "height", 3: "width"}
    # Newer versions would write it in two files.
    knows = inspect.signature(torch.onnx.export).parameters
    torch.onnx.export(
        net,
        example,
        str(folder / f"{name}.onnx"),
        opset_version=13,
        input_names=["photo"],
        output_names=[name],
        dynamic_axes={"photo": sides, name: sides},
        **({"dynamo": False} if "dynamo" in knows else {}),
    )
    net.train()
