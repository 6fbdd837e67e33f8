package com.tarvo.realtimeaudio

import android.content.Context
import android.media.AudioDeviceCallback
import android.media.AudioDeviceInfo
import android.media.AudioManager
import android.os.Build
import android.os.Handler
import android.os.Looper

/**
 * Has the phone's sound for as long as a call lasts, and leads it to the headset, if there is one, also when
 * that is plugged in or out meanwhile.
 */
class CallRoute(
  context: Context,
  /** Another call rings or is spoken on, or that is over. */
  private val onHold: (isHeld: Boolean) -> Unit,
  /** Another app has taken the sound for good. */
  private val onLost: () -> Unit
) {
  private val manager = context.getSystemService(Context.AUDIO_SERVICE) as AudioManager
  private val speaker: CallSpeaker =
    if (Build.VERSION.SDK_INT >= Build.VERSION_CODES.S) ChosenDevice(manager)
    else ForcedDevice(context, manager, ::lead)

  /** The call has the sound, or had it until another one came in between. */
  private var isTaken = false
  private var isLed = false

  private val focus = AudioManager.OnAudioFocusChangeListener { change ->
    when (change) {
      AudioManager.AUDIOFOCUS_LOSS -> onLost()
      AudioManager.AUDIOFOCUS_LOSS_TRANSIENT -> {
        leave()
        onHold(true)
      }
      AudioManager.AUDIOFOCUS_GAIN -> {
        enter()
        onHold(false)
      }
    }
  }

  /** Hears of all devices at first, and then of each change. */
  private val devices = object : AudioDeviceCallback() {
    override fun onAudioDevicesAdded(addedDevices: Array<AudioDeviceInfo>) = lead()

    override fun onAudioDevicesRemoved(removedDevices: Array<AudioDeviceInfo>) = lead()
  }

  @Synchronized
  @Suppress("DEPRECATION")
  fun take() {
    val answer = manager.requestAudioFocus(
      focus,
      AudioManager.STREAM_VOICE_CALL,
      AudioManager.AUDIOFOCUS_GAIN_TRANSIENT
    )
    check(answer == AudioManager.AUDIOFOCUS_REQUEST_GRANTED) { "Another call has the sound" }
    isTaken = true
    enter()
    manager.registerAudioDeviceCallback(devices, Handler(Looper.getMainLooper()))
  }

  @Synchronized
  @Suppress("DEPRECATION")
  fun giveBack() {
    if (!isTaken) return
    isTaken = false
    manager.unregisterAudioDeviceCallback(devices)
    leave()
    manager.abandonAudioFocus(focus)
  }

  @Synchronized
  private fun enter() {
    if (!isTaken || isLed) return
    isLed = true
    manager.mode = AudioManager.MODE_IN_COMMUNICATION
    speaker.begin()
  }

  /** A call that comes in between chooses a device of its own. */
  @Synchronized
  private fun leave() {
    if (!isLed) return
    isLed = false
    speaker.end()
    manager.mode = AudioManager.MODE_NORMAL
  }

  @Synchronized
  private fun lead() {
    if (isLed) speaker.lead()
  }
}
