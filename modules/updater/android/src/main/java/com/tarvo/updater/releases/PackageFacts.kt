package com.tarvo.updater.releases

/** What decides whether a package may replace the installed app. */
data class PackageFacts(val name: String, val versionCode: Long, val signers: Set<String>)

/** Says why a downloaded package may not be installed as this release, or nothing. */
fun objectionTo(found: PackageFacts?, installed: PackageFacts, release: Release): String? =
  when {
    found == null -> "安装包无法读取，请重新下载"
    found.name != installed.name -> "下载的不是本应用的安装包，已停止更新"
    found.versionCode != release.versionCode.toLong() -> "安装包与发布的版本不符，已停止更新"
    found.versionCode <= installed.versionCode -> "安装包不比已安装的版本新，已停止更新"
    // Phones that can't read signers name none: that proves nothing.
    found.signers.isEmpty() || found.signers != installed.signers ->
      "安装包的签名与本应用不符，已停止更新"
    else -> null
  }
