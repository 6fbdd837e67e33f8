package com.tarvo.updater.releases

import java.io.IOException
import java.io.InputStream
import java.net.HttpURLConnection
import java.net.URL

private const val LONGEST_TEXT = 64 * 1024
private val localHost = Regex("^https://([a-z0-9.-]+\\.tarvo\\.test)/")

/**
 * The folder of the web where the releases of one product lie: "latest.txt" tells of the newest, and each
 * package is named after its SHA-256. So no address comes from outside.
 */
class UpdateSite(
  private val root: String,
  /** Stands in for the hosts under tarvo.test while the app is developed. */
  private val gateway: String?
) {
  /** Nothing where no release is published. */
  fun latest(): String? =
    ask("latest.txt") {
      when (responseCode) {
        HttpURLConnection.HTTP_OK -> inputStream.use(::readText)
        HttpURLConnection.HTTP_NOT_FOUND -> null
        else -> throw Refusal("更新服务暂时无法使用，请稍后重试")
      }
    }

  /** Asks for a package, from this byte on. */
  fun open(release: Release, from: Long): HttpURLConnection =
    connect("${release.sha256}.apk").apply {
      if (from > 0) setRequestProperty("Range", "bytes=$from-")
    }

  private fun <T> ask(name: String, read: HttpURLConnection.() -> T): T {
    val connection = connect(name)
    try {
      return connection.read()
    } catch (error: IOException) {
      throw Refusal("无法连接更新服务，请检查网络")
    } finally {
      connection.disconnect()
    }
  }

  private fun connect(name: String): HttpURLConnection {
    if (!root.startsWith("https://")) throw Refusal("更新地址不安全，已停止更新")
    val address = if (gateway == null) root else root.replace(localHost, "$gateway@$1/")
    return (URL(address + name).openConnection() as HttpURLConnection).apply {
      // A redirect could lead anywhere.
      instanceFollowRedirects = false
      connectTimeout = 15_000
      readTimeout = 20_000
      // Otherwise a package may come compressed, and its bytes can't be counted.
      setRequestProperty("Accept-Encoding", "identity")
    }
  }

  private fun readText(stream: InputStream): String {
    val bytes = ByteArray(LONGEST_TEXT + 1)
    var count = 0
    while (count < bytes.size) {
      val more = stream.read(bytes, count, bytes.size - count)
      if (more < 0) return String(bytes, 0, count, Charsets.UTF_8)
      count += more
    }
    throw Refusal("更新信息过长，请稍后重试")
  }
}
