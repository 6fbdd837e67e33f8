package com.tarvo.updater.releases

import java.io.File
import java.io.FileOutputStream
import java.io.IOException
import java.net.HttpURLConnection

private const val RANGE_NOT_SATISFIABLE = 416

/** Brings a package onto the phone. Another thread may pause it, also before it has begun. */
class Transfer(private val onProgress: (downloaded: Long, total: Long) -> Unit) {
  @Volatile private var isPaused = false
  @Volatile private var connection: HttpURLConnection? = null

  fun pause() {
    isPaused = true
    connection?.disconnect()
  }

  /** Goes on from the bytes that the file has, and ends when it has all of them. */
  fun run(site: UpdateSite, release: Release, file: File) {
    if (file.length() > release.size) file.delete()
    if (file.length() == release.size) return
    try {
      val reply = site.open(release, from = file.length()).also { connection = it }
      if (!isPaused) receive(reply, release, file)
    } catch (error: IOException) {
      if (!isPaused) throw Refusal("下载中断，已下载的部分已保留，请稍后继续")
    } finally {
      connection?.disconnect()
    }
    if (isPaused) throw Refusal("下载已暂停", PAUSED)
  }

  private fun receive(reply: HttpURLConnection, release: Release, file: File) {
    val total = release.size
    var downloaded = firstByte(reply, release, file)
    val room = file.parentFile?.usableSpace ?: 0
    if (room < total - downloaded) throw Refusal("手机存储空间不足，请清理后继续下载")
    val bytes = ByteArray(64 * 1024)
    FileOutputStream(file, downloaded > 0).use { output ->
      while (!isPaused && downloaded < total) {
        // A site may send more than the package.
        val wanted = minOf(bytes.size.toLong(), total - downloaded).toInt()
        val count = reply.inputStream.read(bytes, 0, wanted)
        if (count < 0) throw IOException("The package ended early")
        output.write(bytes, 0, count)
        val percent = downloaded * 100 / total
        downloaded += count
        if (downloaded * 100 / total > percent) onProgress(downloaded, total)
      }
    }
  }

  /** A site may also send the package from its beginning. */
  private fun firstByte(reply: HttpURLConnection, release: Release, file: File): Long {
    val had = file.length()
    val rest = "bytes $had-${release.size - 1}/${release.size}"
    return when (reply.responseCode) {
      HttpURLConnection.HTTP_OK -> 0
      HttpURLConnection.HTTP_PARTIAL ->
        if (reply.getHeaderField("Content-Range") == rest) had else refuseOther(file)
      RANGE_NOT_SATISFIABLE -> refuseOther(file)
      HttpURLConnection.HTTP_NOT_FOUND -> throw Refusal("该版本已撤回，请重新检查更新")
      else -> throw Refusal("更新服务暂时无法使用，请稍后继续下载")
    }
  }

  private fun refuseOther(file: File): Nothing {
    file.delete()
    throw Refusal("更新包已变化，请重新下载")
  }
}
