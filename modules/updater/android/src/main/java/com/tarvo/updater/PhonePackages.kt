package com.tarvo.updater

import android.content.Context
import android.content.pm.PackageInfo
import android.content.pm.PackageManager
import androidx.core.content.pm.PackageInfoCompat
import com.tarvo.updater.releases.PackageFacts
import com.tarvo.updater.releases.Packages
import java.io.File

/**
 * Asks for signers in the old way on every phone: of a file, some versions of Android tell them in no other.
 */
@Suppress("DEPRECATION")
class PhonePackages(context: Context) : Packages {
  private val manager = context.packageManager

  override val installed: PackageFacts =
    factsOf(manager.getPackageInfo(context.packageName, PackageManager.GET_SIGNATURES))

  override fun read(file: File): PackageFacts? =
    manager.getPackageArchiveInfo(file.path, PackageManager.GET_SIGNATURES)?.let(::factsOf)

  private fun factsOf(info: PackageInfo) = PackageFacts(
    info.packageName,
    PackageInfoCompat.getLongVersionCode(info),
    info.signatures.orEmpty().map { it.toCharsString() }.toSet()
  )
}
