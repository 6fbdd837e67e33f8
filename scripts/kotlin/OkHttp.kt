// As much of this library as `modules/` uses, for the compiler alone.
package okhttp3

import java.util.concurrent.TimeUnit

class OkHttpClient {
  fun newWebSocket(request: Request, listener: WebSocketListener): WebSocket = throw Error()

  class Builder {
    fun pingInterval(interval: Long, unit: TimeUnit): Builder = throw Error()
    fun build(): OkHttpClient = throw Error()
  }
}

class Request {
  class Builder {
    fun url(url: String): Builder = throw Error()
    fun header(name: String, value: String): Builder = throw Error()
    fun build(): Request = throw Error()
  }
}

class Response

interface WebSocket {
  fun queueSize(): Long
  fun send(text: String): Boolean
  fun close(code: Int, reason: String?): Boolean
}

abstract class WebSocketListener {
  open fun onOpen(webSocket: WebSocket, response: Response) {}
  open fun onMessage(webSocket: WebSocket, text: String) {}
  open fun onClosing(webSocket: WebSocket, code: Int, reason: String) {}
  open fun onClosed(webSocket: WebSocket, code: Int, reason: String) {}
  open fun onFailure(webSocket: WebSocket, t: Throwable, response: Response?) {}
}
