package com.tarvo.realtimeaudio

import android.view.WindowManager
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.util.concurrent.ConcurrentHashMap

private const val EVENT = "TarvoRealtimeAudio"

/** The app's way to the sound and the socket of a call; `src/platform/realtimeAudio.ts` describes it. */
class RealtimeAudioModule : Module() {
  private val sessions = ConcurrentHashMap<String, CallSound>()

  private fun session(id: String): CallSound =
    sessions[id] ?: throw IllegalStateException("The session has ended")

  private fun open(id: String): CallSound {
    val context = appContext.reactContext ?: throw Exceptions.ReactContextLost()
    return CallSound(
      context,
      onMoment = { sequence, pcm ->
        sendEvent(
          EVENT,
          mapOf("sessionId" to id, "type" to "pcm", "sequence" to sequence, "pcm" to pcm)
        )
      },
      onHold = { isHeld ->
        sendEvent(EVENT, mapOf("sessionId" to id, "type" to if (isHeld) "held" else "free"))
      },
      onError = { message ->
        sendEvent(EVENT, mapOf("sessionId" to id, "type" to "error", "message" to message))
      }
    )
  }

  /** A screen that turns dark takes the app out of the foreground, which ends a call. */
  private fun keepScreenOn(isOn: Boolean) {
    val activity = appContext.currentActivity ?: return
    activity.runOnUiThread {
      val flag = WindowManager.LayoutParams.FLAG_KEEP_SCREEN_ON
      if (isOn) activity.window.addFlags(flag) else activity.window.clearFlags(flag)
    }
  }

  override fun definition() = ModuleDefinition {
    Name("TarvoRealtimeAudio")
    Events(EVENT)
    Constant("protocol") { 1 }
    Constant("inputRate") { INPUT_RATE }
    Constant("outputRate") { OUTPUT_RATE }

    AsyncFunction("prepare") { id: String ->
      sessions[id] = open(id).apply { demandUsable() }
    }
    AsyncFunction("validateSession") { id: String -> session(id).demandUsable() }
    AsyncFunction("start") { id: String ->
      session(id).start()
      keepScreenOn(true)
    }
    AsyncFunction("play") { id: String, pcm: String -> session(id).play(pcm) }
    AsyncFunction("stop") { id: String ->
      keepScreenOn(false)
      sessions.remove(id)?.stop()
    }
    Function("setMuted") { id: String, isMuted: Boolean -> sessions[id]?.isMuted = isMuted }
    Function("clearPlayback") { id: String -> sessions[id]?.clearPlayback() }
    Function("acknowledge") { id: String, sequence: Int -> sessions[id]?.taken = sequence }

    Class("Socket", CallSocket::class) {
      Constructor { address: String, protocols: List<String> ->
        CallSocket(appContext, address, protocols)
      }
      Property("readyState") { socket: CallSocket -> socket.readyState }
      Property("bufferedAmount") { socket: CallSocket -> socket.bufferedAmount }
      Function("send") { socket: CallSocket, text: String -> socket.send(text) }
      Function("close") { socket: CallSocket -> socket.close() }
    }

    OnDestroy {
      sessions.values.forEach(CallSound::stop)
      sessions.clear()
    }
  }
}
