package com.tarvo.realtimeaudio

import android.annotation.TargetApi
import android.content.BroadcastReceiver
import android.content.Context
import android.content.Intent
import android.content.IntentFilter
import android.media.AudioDeviceInfo
import android.media.AudioManager
import android.os.Build

private val cables = listOf(
  AudioDeviceInfo.TYPE_WIRED_HEADSET,
  AudioDeviceInfo.TYPE_WIRED_HEADPHONES,
  AudioDeviceInfo.TYPE_USB_HEADSET
)

/** Where a call is heard, the best first. */
private val speakers =
  listOf(
    AudioDeviceInfo.TYPE_BLUETOOTH_SCO,
    AudioDeviceInfo.TYPE_BLE_HEADSET,
    AudioDeviceInfo.TYPE_HEARING_AID
  ) + cables + AudioDeviceInfo.TYPE_BUILTIN_SPEAKER

/** Leads the sound of a call to the best device that there is. */
interface CallSpeaker {
  fun begin() = lead()

  /** There are other devices than before. */
  fun lead()

  /** Leaves the choice to the phone again. */
  fun end()
}

@TargetApi(Build.VERSION_CODES.S)
class ChosenDevice(private val manager: AudioManager) : CallSpeaker {
  override fun lead() {
    val available = manager.availableCommunicationDevices
    val best = speakers.mapNotNull { type -> available.find { it.type == type } }.firstOrNull()
    try {
      if (best != null) manager.setCommunicationDevice(best)
    } catch (ignored: IllegalArgumentException) {
      // It was plugged out a moment ago; the phone is about to tell.
    }
  }

  override fun end() = manager.clearCommunicationDevice()
}

/**
 * Android 11 and older lead the sound to a cable by themselves once the loudspeaker is off. To a bluetooth
 * headset they need a connection first, which takes seconds and may fail.
 */
@Suppress("DEPRECATION")
class ForcedDevice(
  private val context: Context,
  private val manager: AudioManager,
  private val onChange: () -> Unit
) : CallSpeaker {
  private var wasLoud = false
  private var isAsked = false
  private var isConnected = false

  /** Also hears at once how the connection stands. */
  private val connection = object : BroadcastReceiver() {
    override fun onReceive(context: Context, intent: Intent) {
      val state = intent.getIntExtra(AudioManager.EXTRA_SCO_AUDIO_STATE, -1)
      isConnected = state == AudioManager.SCO_AUDIO_STATE_CONNECTED
      onChange()
    }
  }

  override fun begin() {
    wasLoud = manager.isSpeakerphoneOn
    val changes = IntentFilter(AudioManager.ACTION_SCO_AUDIO_STATE_UPDATED)
    context.registerReceiver(connection, changes)
    lead()
  }

  override fun lead() {
    val types = manager.getDevices(AudioManager.GET_DEVICES_OUTPUTS).map { it.type }
    ask(AudioDeviceInfo.TYPE_BLUETOOTH_SCO in types)
    manager.isBluetoothScoOn = isConnected
    manager.isSpeakerphoneOn = !isConnected && types.none { it in cables }
  }

  override fun end() {
    context.unregisterReceiver(connection)
    ask(false)
    isConnected = false
    manager.isBluetoothScoOn = false
    manager.isSpeakerphoneOn = wasLoud
  }

  /** Each request for a connection has to be taken back once. */
  private fun ask(isWanted: Boolean) {
    if (isWanted == isAsked) return
    isAsked = isWanted
    if (isWanted) manager.startBluetoothSco() else manager.stopBluetoothSco()
  }
}
