package com.tarvo.files

import android.net.Uri
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.File
import java.io.FileNotFoundException
import java.io.InputStream
import java.security.DigestInputStream
import java.security.MessageDigest
import kotlinx.coroutines.CoroutineScope
import kotlinx.coroutines.Dispatchers
import kotlinx.coroutines.cancel

/**
 * What takes its time with a large film. On the thread that all modules share, it would hold up every answer
 * of the service.
 */
class FilesModule : Module() {
  private val worker = CoroutineScope(Dispatchers.IO)

  override fun definition() = ModuleDefinition {
    Name("TarvoFiles")
    AsyncFunction("copy") { from: String, to: String -> copy(from, to) }.runOnQueue(worker)
    AsyncFunction("md5") { address: String -> md5(address) }.runOnQueue(worker)
    OnDestroy { worker.cancel() }
  }

  /** Also of a file that belongs to another app, which may have to fetch it first. */
  private fun open(address: String): InputStream {
    val context = appContext.reactContext ?: throw Exceptions.ReactContextLost()
    return context.contentResolver.openInputStream(Uri.parse(address))
      ?: throw FileNotFoundException(address)
  }

  private fun copy(from: String, to: String) {
    val target = File(requireNotNull(Uri.parse(to).path))
    target.parentFile?.mkdirs()
    open(from).use { input -> target.outputStream().use { output -> input.copyTo(output) } }
  }

  private fun md5(address: String): String {
    val digest = MessageDigest.getInstance("MD5")
    DigestInputStream(open(address), digest).use { input ->
      val bytes = ByteArray(64 * 1024)
      while (input.read(bytes) >= 0) continue
    }
    return digest.digest().joinToString("") { "%02x".format(it) }
  }
}
