package com.tarvo.realtimeaudio

import android.annotation.SuppressLint
import android.content.Context
import android.media.AudioAttributes
import android.media.AudioDeviceInfo
import android.media.AudioFormat
import android.media.AudioManager
import android.media.AudioRecord
import android.media.AudioTrack
import android.media.MediaRecorder
import android.media.audiofx.AcousticEchoCanceler
import android.os.Build
import android.util.Base64
import java.util.concurrent.LinkedBlockingQueue
import kotlin.concurrent.thread

const val INPUT_RATE = 16_000
const val OUTPUT_RATE = 24_000

/** A tenth of a second from the microphone. */
private const val MOMENT_BYTES = INPUT_RATE / 10 * 2

/** So many of them may wait for the app; more would be heard too late. */
private const val MOST_WAITING = 50

/** Where a call is heard, the best first. */
private val speakers = listOf(
  AudioDeviceInfo.TYPE_BLUETOOTH_SCO,
  AudioDeviceInfo.TYPE_WIRED_HEADSET,
  AudioDeviceInfo.TYPE_WIRED_HEADPHONES,
  AudioDeviceInfo.TYPE_USB_HEADSET,
  AudioDeviceInfo.TYPE_BUILTIN_SPEAKER
)

/** The microphone and the speaker of one call. The permission to record has been given before. */
@SuppressLint("MissingPermission")
class CallSound(
  context: Context,
  private val onMoment: (sequence: Int, pcm: String) -> Unit,
  private val onError: (message: String) -> Unit
) {
  @Volatile var isMuted = false

  /** The last moment that the app has taken. */
  @Volatile var taken = 0

  @Volatile private var isOn = true
  private val answers = LinkedBlockingQueue<ByteArray>()
  private val threads = mutableListOf<Thread>()
  private val manager = context.getSystemService(Context.AUDIO_SERVICE) as AudioManager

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

  fun demandUsable() {
    check(isOn && recorder.state == AudioRecord.STATE_INITIALIZED) { "The microphone is in use" }
  }

  fun start() {
    demandUsable()
    silenceOthers()
    manager.mode = AudioManager.MODE_IN_COMMUNICATION
    chooseSpeaker()
    echoCanceler?.setEnabled(true)
    recorder.startRecording()
    player.play()
    threads += thread { listen() }
    threads += thread { speak() }
  }

  /** The music of another app would be heard by both sides. */
  @Suppress("DEPRECATION")
  private fun silenceOthers() {
    manager.requestAudioFocus(
      null,
      AudioManager.STREAM_VOICE_CALL,
      AudioManager.AUDIOFOCUS_GAIN_TRANSIENT
    )
  }

  private fun chooseSpeaker() {
    if (Build.VERSION.SDK_INT < Build.VERSION_CODES.S) {
      @Suppress("DEPRECATION")
      manager.isSpeakerphoneOn = true
      return
    }
    val devices = manager.availableCommunicationDevices
    speakers.firstNotNullOfOrNull { type -> devices.find { it.type == type } }
      ?.let { manager.setCommunicationDevice(it) }
  }

  private fun listen() {
    val moment = ByteArray(MOMENT_BYTES)
    var sequence = 0
    while (isOn) {
      val count = recorder.read(moment, 0, MOMENT_BYTES)
      if (!isOn) return
      if (count <= 0) return onError("麦克风已断开")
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
    } catch (_: InterruptedException) {
      // The call has ended.
    }
  }

  fun play(pcm: String) {
    answers.put(Base64.decode(pcm, Base64.NO_WRAP))
  }

  fun clearPlayback() {
    answers.clear()
    player.pause()
    player.flush()
    player.play()
  }

  fun stop() {
    isOn = false
    if (threads.isNotEmpty()) {
      recorder.stop()
      player.pause()
      player.flush()
      threads.forEach { it.interrupt() }
      threads.forEach { it.join() }
      if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.S) manager.clearCommunicationDevice()
      manager.mode = AudioManager.MODE_NORMAL
      @Suppress("DEPRECATION")
      manager.abandonAudioFocus(null)
    }
    echoCanceler?.release()
    recorder.release()
    player.release()
  }
}
