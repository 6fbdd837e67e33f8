package com.tarvo.updater

import android.content.Context
import android.content.pm.PackageManager
import android.os.Bundle
import com.tarvo.updater.releases.Progress
import com.tarvo.updater.releases.Refusal
import com.tarvo.updater.releases.Release
import com.tarvo.updater.releases.Transfer
import com.tarvo.updater.releases.UpdateSite
import com.tarvo.updater.releases.Updater
import expo.modules.kotlin.Promise
import expo.modules.kotlin.exception.Exceptions
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition
import java.io.File
import kotlinx.coroutines.CoroutineScope
import kotlinx.coroutines.Dispatchers
import kotlinx.coroutines.cancel
import kotlinx.coroutines.launch

private const val EVENT = "TarvoUpdateProgress"

/** Replaces the app by a newer release; `src/platform/updater.ts` describes it. */
class UpdaterModule : Module() {
  private val context: Context
    get() = appContext.reactContext ?: throw Exceptions.ReactContextLost()

  /** `app.config.ts` writes it into the app's manifest. */
  private val identity: Bundle by lazy {
    context.packageManager
      .getApplicationInfo(context.packageName, PackageManager.GET_META_DATA)
      .metaData ?: Bundle.EMPTY
  }
  private val root by lazy { identity.getString("tarvo.updateRoot").orEmpty() }

  private val updater by lazy {
    val site = UpdateSite(root, identity.getString("tarvo.gateway"))
    Updater(site, File(context.filesDir, "updates"), PhonePackages(context))
  }

  /** One step after another. The thread that all modules share has to stay free for the app's requests. */
  private val worker = CoroutineScope(Dispatchers.IO.limitedParallelism(1))

  @Volatile private var transfer: Transfer? = null

  override fun definition() = ModuleDefinition {
    Name("TarvoUpdater")
    Events(EVENT)
    Constant("packageName") { context.packageName }
    Constant("productId") { identity.getString("tarvo.product") }
    Constant("updateRoot") { root }

    AsyncFunction("getInfo") { promise: Promise ->
      promise.answer {
        val app = context.packageManager.getPackageInfo(context.packageName, 0)
        updater.progress().toAnswer() + ("version" to app.versionName)
      }
    }
    AsyncFunction("checkForUpdate") { promise: Promise ->
      worker.launch {
        promise.answer {
          val progress = updater.check()
          progress.toAnswer() + ("available" to (progress.release != null))
        }
      }
    }
    AsyncFunction("downloadRelease") { sha256: String, versionCode: Int, promise: Promise ->
      // Two panels may be open, one above the other. The later one takes over, so a pause stops everything.
      transfer?.pause()
      // From here on it can be paused, though the worker may not be free yet.
      val transfer = Transfer(::tell).also { transfer = it }
      worker.launch {
        promise.answer { updater.download(sha256, versionCode, transfer).toAnswer() }
      }
    }
    AsyncFunction("pauseDownload") { -> transfer?.pause() }
    AsyncFunction("installRelease") { sha256: String, versionCode: Int, promise: Promise ->
      worker.launch {
        promise.answer { install(sha256, versionCode) }
      }
    }

    OnDestroy {
      transfer?.pause()
      worker.cancel()
    }
  }

  private fun tell(downloaded: Long, total: Long) =
    sendEvent(EVENT, mapOf("downloaded" to downloaded.toDouble(), "total" to total.toDouble()))

  private fun install(sha256: String, versionCode: Int): String {
    val installer = Installer(context)
    if (!installer.isAllowed()) {
      installer.askToBeAllowed()
      return "permission"
    }
    installer.open(updater.demandPackage(sha256, versionCode))
    return "opened"
  }
}

/** What is thrown to Expo would reach the user among words of its own. */
private fun Promise.answer(step: () -> Any?) =
  try {
    resolve(step())
  } catch (refusal: Refusal) {
    reject(refusal.code, refusal.message, null)
  } catch (error: Exception) {
    reject("E_UPDATE", "更新未完成，请重试", null)
  }

private fun Release.toAnswer() =
  mapOf(
    "version" to version,
    "versionCode" to versionCode,
    "size" to size.toDouble(),
    "sha256" to sha256,
    "notes" to notes
  )

private fun Progress.toAnswer() =
  mapOf(
    "release" to release?.toAnswer(),
    "downloadReady" to isReady,
    "downloadedBytes" to downloaded.toDouble()
  )
