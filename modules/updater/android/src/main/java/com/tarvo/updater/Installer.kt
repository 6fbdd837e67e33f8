package com.tarvo.updater

import android.content.ActivityNotFoundException
import android.content.Context
import android.content.Intent
import android.net.Uri
import android.os.Build
import android.provider.Settings
import androidx.core.content.FileProvider
import com.tarvo.updater.releases.Refusal
import java.io.File

private const val PACKAGE_TYPE = "application/vnd.android.package-archive"

/** The system's part of an update: it asks the user, and replaces the app. */
class Installer(private val context: Context) {
  /** Android 7 knows no such right for each app: its installer leads to the switch by itself. */
  fun isAllowed() =
    Build.VERSION.SDK_INT < Build.VERSION_CODES.O ||
      context.packageManager.canRequestPackageInstalls()

  /** Opens the page where the user allows this app to install packages. */
  fun askToBeAllowed() {
    val app = Uri.parse("package:${context.packageName}")
    open(Intent(Settings.ACTION_MANAGE_UNKNOWN_APP_SOURCES, app))
  }

  fun open(file: File) {
    val address = FileProvider.getUriForFile(context, "${context.packageName}.updates", file)
    open(
      Intent(Intent.ACTION_VIEW)
        .setDataAndType(address, PACKAGE_TYPE)
        .addFlags(Intent.FLAG_GRANT_READ_URI_PERMISSION)
    )
  }

  private fun open(page: Intent) =
    try {
      context.startActivity(page.addFlags(Intent.FLAG_ACTIVITY_NEW_TASK))
    } catch (error: ActivityNotFoundException) {
      throw Refusal("无法打开系统安装页面，请在系统设置中允许本应用安装更新")
    }
}
