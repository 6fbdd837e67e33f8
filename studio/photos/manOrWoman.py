"""Writes manOrWoman.onnx from the weights of @vladmandic/face-api 1.7.15 (npm), which are under the MIT licence.

    python3 manOrWoman.py <folder of the package>/model

Needs NumPy and the package onnx. The weights stay bytes in the file; whoever opens it makes numbers of them.
"""
import json
import sys
from pathlib import Path

import numpy as np
from onnx import TensorProto, checker, helper, numpy_helper, save

SIDE = 112
nodes, stored = [], []


def add(kind, inputs, **settings):
    name = f"{kind}{len(nodes)}"
    nodes.append(helper.make_node(kind, inputs, [name], **settings))
    return name


def store(name, values):
    stored.append(numpy_helper.from_array(np.ascontiguousarray(values), name))
    return name


def read(folder):
    """Each weight by its name; most are bytes, with the line on which their numbers lie."""
    [group] = json.loads((folder / "age_gender_model-weights_manifest.json").read_text())
    content = (folder / group["paths"][0]).read_bytes()
    weights, at = {}, 0
    for weight in group["weights"]:
        shape, line = weight["shape"], weight.get("quantization")
        kind = np.dtype(np.uint8 if line else np.float32)
        values = np.frombuffer(content, kind, int(np.prod(shape)), at).reshape(shape)
        weights[weight["name"]] = values, line
        at += values.nbytes
    return weights


weights = read(Path(sys.argv[1]))


def weight(name, turn=lambda values: values):
    values, line = weights[name]
    if not line:
        return store(name, turn(values))
    numbers = add("Cast", [store(name, turn(values))], to=TensorProto.FLOAT)
    scaled = add("Mul", [numbers, store(f"{name}/scale", np.float32(line["scale"]))])
    return add("Add", [scaled, store(f"{name}/min", np.float32(line["min"]))])


def sift(seen, filters, bias=None, turn=lambda values: values.transpose(3, 2, 0, 1), **settings):
    inputs = [seen, weight(filters, turn)] + ([weight(bias)] if bias else [])
    return add("Conv", inputs, auto_pad="SAME_UPPER", **settings)


def refine(seen, name):
    depth = weights[f"{name}/depthwise_filter"][0].shape[2]
    deep = sift(seen, f"{name}/depthwise_filter", turn=lambda values: values.transpose(2, 3, 0, 1), group=depth)
    return sift(deep, f"{name}/pointwise_filter", f"{name}/bias")


def relu(seen):
    return add("Relu", [seen])


def halve(seen, name, lit):
    twice = refine(relu(refine(lit, f"{name}/separable_conv0")), f"{name}/separable_conv1")
    most = add("MaxPool", [twice], kernel_shape=[3, 3], strides=[2, 2], auto_pad="SAME_UPPER")
    aside = sift(seen, f"{name}/expansion_conv/filters", f"{name}/expansion_conv/bias", strides=[2, 2])
    return add("Add", [most, aside])


def deepen(seen, name):
    last = seen
    for part in range(3):
        last = refine(relu(last), f"{name}/separable_conv{part}")
    return add("Add", [last, seen])


seen = relu(sift("face", "entry_flow/conv_in/filters", "entry_flow/conv_in/bias", strides=[2, 2]))
seen = halve(seen, "entry_flow/reduction_block_0", seen)
seen = halve(seen, "entry_flow/reduction_block_1", relu(seen))
for block in range(2):
    seen = deepen(seen, f"middle_flow/main_block_{block}")
seen = halve(seen, "exit_flow/reduction_block", relu(seen))
seen = relu(refine(seen, "exit_flow/separable_conv"))
seen = add("Flatten", [add("AveragePool", [seen], kernel_shape=[7, 7], strides=[2, 2])])
answers = [
    add("Add", [add("MatMul", [seen, weight(f"fc/{name}/weights")]), weight(f"fc/{name}/bias")])
    for name in ("gender", "age")
]
nodes.append(helper.make_node("Concat", answers, ["man, woman, years"], axis=1))

shape = [1, 3, SIDE, SIDE]
graph = helper.make_graph(
    nodes,
    "man or woman",
    [helper.make_tensor_value_info("face", TensorProto.FLOAT, shape)],
    [helper.make_tensor_value_info("man, woman, years", TensorProto.FLOAT, [1, 3])],
    stored,
)
network = helper.make_model(graph, opset_imports=[helper.make_opsetid("", 13)])
network.ir_version = 8
checker.check_model(network)
save(network, Path(__file__).with_suffix(".onnx"))
