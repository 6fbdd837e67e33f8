/** Hands on what a microphone hears as 16-bit sound, a tenth of a second at a time. */
class Microphone extends AudioWorkletProcessor {
  moment = new Int16Array(1600);
  count = 0;
  sum = 0;
  summed = 0;
  position = 0;

  process([[sound]]) {
    for (const value of sound ?? []) {
      this.sum += value;
      this.summed += 1;
      this.position += 16_000 / sampleRate;
      if (this.position < 1) continue;
      this.position -= 1;
      this.add(this.sum / this.summed);
      this.sum = 0;
      this.summed = 0;
    }
    return true;
  }

  add(value) {
    this.moment[this.count] = Math.max(-1, Math.min(1, value)) * 32_767;
    this.count += 1;
    if (this.count < this.moment.length) return;
    this.port.postMessage(this.moment);
    this.count = 0;
  }
}

registerProcessor("microphone", Microphone);
