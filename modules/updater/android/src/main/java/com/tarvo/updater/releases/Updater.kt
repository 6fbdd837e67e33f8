package com.tarvo.updater.releases

import java.io.File
import java.security.MessageDigest

/** What the phone knows of packages. */
interface Packages {
  val installed: PackageFacts

  /** Nothing if the file is no package. */
  fun read(file: File): PackageFacts?
}

/** How far the release that the last check found has come. */
data class Progress(val release: Release?, val isReady: Boolean, val downloaded: Long)

/**
 * Finds, downloads and checks newer releases of the app. The folder holds how far it is, so it goes on there
 * when the app is started again.
 */
class Updater(
  private val site: UpdateSite,
  private val folder: File,
  private val packages: Packages
) {
  private val latest = File(folder, "latest.txt")

  @Volatile private var found: Release? = stored()

  fun progress(): Progress {
    val release = found ?: return Progress(null, false, 0)
    if (packageOf(release).exists()) return Progress(release, true, release.size)
    return Progress(release, false, partOf(release).length())
  }

  fun check(): Progress {
    val text = site.latest()
    val release = text?.let(::newer)
    found = release
    folder.mkdirs()
    val kept = release?.let { listOf(latest, partOf(it), packageOf(it)) }.orEmpty()
    folder.listFiles()?.filter { it !in kept }?.forEach { it.delete() }
    // A full phone still knows what it has.
    if (release != null && (!latest.exists() || latest.readText() != text)) latest.writeText(text)
    return progress()
  }

  /** Ends once the package is on the phone and was found genuine. */
  fun download(sha256: String, versionCode: Int, transfer: Transfer): Release {
    val release = demandFound(sha256, versionCode)
    if (packageOf(release).exists()) return release
    val part = partOf(release)
    transfer.run(site, release, part)
    demandGenuine(part, release)
    if (!part.renameTo(packageOf(release))) throw Refusal("安装包无法保存，请重试")
    return release
  }

  /** Gives the package to install. It has lain on the phone for a while, so all is checked again. */
  fun demandPackage(sha256: String, versionCode: Int): File {
    val release = demandFound(sha256, versionCode)
    return packageOf(release).also { demandGenuine(it, release) }
  }

  private fun partOf(release: Release) = File(folder, "part-${release.sha256}.apk")

  /** A package bears this name once it was found genuine. */
  private fun packageOf(release: Release) = File(folder, "${release.sha256}.apk")

  private fun newer(text: String): Release? =
    readRelease(text).takeIf { it.versionCode > packages.installed.versionCode }

  private fun stored(): Release? =
    try {
      if (latest.exists()) newer(latest.readText()) else null
    } catch (damaged: Refusal) {
      null
    }

  private fun demandFound(sha256: String, versionCode: Int): Release =
    found?.takeIf { it.sha256 == sha256 && it.versionCode == versionCode }
      ?: throw Refusal("可用的更新已变化，请重新检查更新")

  private fun demandGenuine(file: File, release: Release) {
    val objection =
      if (!file.exists() || sha256Of(file) != release.sha256) "安装包不完整或已损坏，请重新下载"
      else objectionTo(packages.read(file), packages.installed, release)
    if (objection == null) return
    file.delete()
    throw Refusal(objection)
  }
}

private fun sha256Of(file: File): String {
  val digest = MessageDigest.getInstance("SHA-256")
  val bytes = ByteArray(64 * 1024)
  file.inputStream().use { input ->
    while (true) {
      val count = input.read(bytes)
      if (count < 0) break
      digest.update(bytes, 0, count)
    }
  }
  return digest.digest().joinToString("") { "%02x".format(it) }
}
