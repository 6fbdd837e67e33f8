package com.tarvo.realtimeaudio

import expo.modules.kotlin.AppContext
import expo.modules.kotlin.sharedobjects.SharedObject
import java.util.concurrent.TimeUnit
import okhttp3.OkHttpClient
import okhttp3.Request
import okhttp3.Response
import okhttp3.WebSocket
import okhttp3.WebSocketListener

private const val CONNECTING = 0
private const val OPEN = 1
private const val CLOSED = 3
private const val NORMAL_CLOSURE = 1000

/** Finds out within seconds that the network has gone. */
private val client by lazy { OkHttpClient.Builder().pingInterval(5, TimeUnit.SECONDS).build() }

/** A socket like a browser's, which also tells how much waits to be sent. */
class CallSocket(appContext: AppContext, address: String, protocols: List<String>) :
  SharedObject(appContext) {
  @Volatile
  var readyState = CONNECTING
    private set

  private val socket: WebSocket = client.newWebSocket(
    Request.Builder()
      .url(address)
      .header("Sec-WebSocket-Protocol", protocols.joinToString(", "))
      .build(),
    object : WebSocketListener() {
      override fun onOpen(webSocket: WebSocket, response: Response) {
        readyState = OPEN
      }

      override fun onMessage(webSocket: WebSocket, text: String) =
        emit("message", mapOf("data" to text))

      override fun onClosing(webSocket: WebSocket, code: Int, reason: String) {
        webSocket.close(NORMAL_CLOSURE, null)
      }

      override fun onClosed(webSocket: WebSocket, code: Int, reason: String) = end()

      override fun onFailure(webSocket: WebSocket, t: Throwable, response: Response?) {
        emit("error")
        end()
      }
    }
  )

  val bufferedAmount: Double
    get() = socket.queueSize().toDouble()

  fun send(text: String) {
    socket.send(text)
  }

  fun close() {
    socket.close(NORMAL_CLOSURE, null)
  }

  private fun end() {
    readyState = CLOSED
    emit("close")
  }

  override fun sharedObjectDidRelease() = close()
}
