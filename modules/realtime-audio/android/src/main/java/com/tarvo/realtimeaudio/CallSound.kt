package com.tarvo.realtimeaudio

import android.annotation.SuppressLint
import android.content.Context
import android.media.AudioAttributes
import android.media.AudioFormat
import android.media.AudioRecord
import android.media.AudioTrack
import android.media.MediaRecorder
import android.media.audiofx.AcousticEchoCanceler
import android.util.Base64
import java.util.concurrent.LinkedBlockingQueue
import kotlin.concurrent.thread

const val INPUT_RATE = 16_000
const val OUTPUT_RATE = 24_000

/** A tenth of a second from the microphone. */
private const val MOMENT_BYTES = INPUT_RATE / 10 * 2

/** So many of them may wait for the app; more would be heard too late. */
private const val MOST_WAITING = 50

/** The microphone and the speaker of one call. The permission to record has been given before. */
@SuppressLint("MissingPermission")
class CallSound(
  context: Context,
  private val onMoment: (sequence: Int, pcm: String) -> Unit,
  /** Another call has the sound, or that is over. */
  private val onHold: (isHeld: Boolean) -> Unit,
  private val onError: (message: String) -> Unit
) {
  @Volatile var isMuted = false

  /** The last moment that the app has taken. */
  @Volatile var taken = 0

  @Volatile private var isOn = true

  /** Nobody is heard while the user speaks on another call. */
  @Volatile private var isHeld = false

  private val answers = LinkedBlockingQueue<ByteArray>()
  private val threads = mutableListOf<Thread>()
  private val route = CallRoute(context, ::hold) { onError("其他应用占用了声音，通话已结束") }

  private val recorder = AudioRecord(
    MediaRecorder.AudioSource.VOICE_COMMUNICATION,
    INPUT_RATE,
    AudioFormat.CHANNEL_IN_MONO,
    AudioFormat.ENCODING_PCM_16BIT,
    4 * MOMENT_BYTES
  )
  private val echoCanceler = AcousticEchoCanceler.create(recorder.audioSessionId)

  private val player = AudioTrack.Builder()
    .setAudioAttributes(
      AudioAttributes.Builder()
        .setUsage(AudioAttributes.USAGE_VOICE_COMMUNICATION)
        .setContentType(AudioAttributes.CONTENT_TYPE_SPEECH)
        .build()
    )
    .setAudioFormat(
      AudioFormat.Builder()
        .setSampleRate(OUTPUT_RATE)
        .setEncoding(AudioFormat.ENCODING_PCM_16BIT)
        .setChannelMask(AudioFormat.CHANNEL_OUT_MONO)
        .build()
    )
    .build()

  /** Ends the session if it can't be used. */
  fun demandUsable() = demand(isOn && recorder.state == AudioRecord.STATE_INITIALIZED)

  private fun demand(isFree: Boolean) {
    if (isFree) return
    stop()
    throw IllegalStateException("The microphone is in use")
  }

  @Synchronized
  fun start() {
    demandUsable()
    route.take()
    echoCanceler?.setEnabled(true)
    recorder.startRecording()
    demand(recorder.recordingState == AudioRecord.RECORDSTATE_RECORDING)
    player.play()
    threads += thread { listen() }
    threads += thread { speak() }
  }

  private fun hold(isHeld: Boolean) {
    this.isHeld = isHeld
    if (isHeld) clearPlayback()
    onHold(isHeld)
  }

  private fun listen() {
    val moment = ByteArray(MOMENT_BYTES)
    var sequence = 0
    while (isOn) {
      val count = recorder.read(moment, 0, MOMENT_BYTES)
      if (!isOn) return
      if (count <= 0) return onError("麦克风已断开")
      if (isHeld) continue
      if (sequence - taken > MOST_WAITING) return onError("手机繁忙，通话声音来不及送出")
      if (isMuted) moment.fill(0)
      sequence += 1
      onMoment(sequence, Base64.encodeToString(moment, 0, count, Base64.NO_WRAP))
    }
  }

  private fun speak() {
    try {
      while (isOn) {
        val answer = answers.take()
        player.write(answer, 0, answer.size)
      }
    } catch (ended: InterruptedException) {
      // The call has ended.
    }
  }

  fun play(pcm: String) {
    if (!isHeld) answers.put(Base64.decode(pcm, Base64.NO_WRAP))
  }

  @Synchronized
  fun clearPlayback() {
    if (!isOn) return
    answers.clear()
    player.pause()
    player.flush()
    player.play()
  }

  /** Also after a start that has failed half-way. */
  @Synchronized
  fun stop() {
    if (!isOn) return
    isOn = false
    if (threads.isNotEmpty()) {
      // Both threads wait for these two.
      recorder.stop()
      player.pause()
      player.flush()
    }
    threads.forEach { it.interrupt() }
    threads.forEach { it.join() }
    route.giveBack()
    echoCanceler?.release()
    recorder.release()
    player.release()
  }
}
