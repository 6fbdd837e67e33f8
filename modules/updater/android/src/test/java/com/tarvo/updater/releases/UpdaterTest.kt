package com.tarvo.updater.releases

import com.sun.net.httpserver.HttpExchange
import com.sun.net.httpserver.HttpServer
import java.io.File
import java.net.InetSocketAddress
import kotlin.io.path.createTempDirectory
import kotlin.test.assertContains
import kotlin.test.assertEquals
import kotlin.test.assertFailsWith
import kotlin.test.assertNull
import kotlin.test.assertTrue

private const val ROOT = "https://download.tarvo.test/downloads/mobile/android/"
private val installed = PackageFacts("com.tarvo.mobile", 108, setOf("our key"))
private val genuine = installed.copy(versionCode = 109)

/** Each test has a phone of its own with version 108, and publishes packages on the same update site. */
private class Phone(private val gateway: String) {
  val folder: File = createTempDirectory("updates").toFile()

  /** What the phone reads in a downloaded package. */
  var found: PackageFacts? = genuine
  var updater = start()

  fun start() = Updater(
    UpdateSite(ROOT, gateway),
    folder,
    object : Packages {
      override val installed = com.tarvo.updater.releases.installed
      override fun read(file: File) = found
    }
  )

  fun check(): Release = updater.check().release!!

  /** Gives how much had come at the first sign of progress. */
  fun download(release: Release, pauseAt: Int = 101): Long {
    val steps = mutableListOf<Long>()
    lateinit var transfer: Transfer
    transfer = Transfer { downloaded, total ->
      steps += downloaded
      if (downloaded * 100 / total >= pauseAt) transfer.pause()
    }
    updater.download(release.sha256, release.versionCode, transfer)
    return steps.first()
  }

  fun pauseHalfWay(release: Release) {
    val pause = assertFailsWith<Refusal> { download(release, pauseAt = 50) }
    assertEquals(PAUSED, pause.code)
  }

  fun part() = folder.listFiles()!!.single { it.name.startsWith("part") }

  fun install(release: Release) = updater.demandPackage(release.sha256, release.versionCode)
}

private fun refused(reason: String, step: () -> Unit) =
  assertContains(assertFailsWith<Refusal>(block = step).message!!, reason)

/** Another site, which answers every question in the same way. */
private fun <T> withSite(answer: (HttpExchange) -> Unit, test: (gateway: String) -> T): T {
  val server = HttpServer.create(InetSocketAddress("127.0.0.1", 0), 0)
  server.createContext("/") { exchange ->
    answer(exchange)
    exchange.close()
  }
  server.start()
  try {
    return test("http://127.0.0.1:${server.address.port}/")
  } finally {
    server.stop(0)
  }
}

private class Tests(private val gateway: String, private val site: File, private val packages: File) {
  private fun publish(versionCode: Int) {
    site.listFiles()?.forEach { it.delete() }
    File(packages, "$versionCode.apk").copyTo(File(site, "app.apk"))
    File(site, "app.txt").writeText("更快的首页\n\n更稳的下载")
  }

  /** Without printing the millions of bytes where they differ. */
  private fun assertPublished(file: File) =
    assertTrue(file.readBytes().contentEquals(File(site, "app.apk").readBytes()))

  fun `a paused download goes on after a new start, and its package is installed`() {
    publish(109)
    val phone = Phone(gateway)
    val release = phone.check()
    assertEquals("更快的首页\n\n更稳的下载", release.notes)
    phone.pauseHalfWay(release)
    phone.updater = phone.start()
    val paused = phone.updater.progress()
    assertEquals(release, paused.release)
    assertTrue(paused.downloaded in release.size / 2 until release.size && !paused.isReady)

    assertTrue(phone.download(release) > paused.downloaded)
    assertEquals(Progress(release, true, release.size), phone.start().progress())
    assertPublished(phone.install(release))
  }

  fun `a damaged package is refused, and comes anew`() {
    publish(109)
    val phone = Phone(gateway)
    val release = phone.check()
    phone.pauseHalfWay(release)
    val part = phone.part()
    part.writeBytes(part.readBytes().also { it[100]++ })
    refused("已损坏") { phone.download(release) }
    assertEquals(0, phone.updater.progress().downloaded)
    phone.download(release)
    phone.install(release).appendText("!")
    refused("已损坏") { phone.install(release) }
  }

  fun `a release that is withdrawn or followed by another half-way leaves nothing behind`() {
    publish(109)
    val phone = Phone(gateway)
    val first = phone.check()
    phone.pauseHalfWay(first)
    publish(110)
    refused("已撤回") { phone.download(first) }
    val second = phone.check()
    assertEquals(Progress(second, false, 0), phone.updater.progress())
    refused("重新检查") { phone.download(first) }

    phone.pauseHalfWay(second)
    publish(108)
    assertNull(phone.updater.check().release)
    assertEquals(0, phone.folder.listFiles()!!.size)
  }

  fun `only the app's own newer package of the same signers is installed`() {
    publish(109)
    val phone = Phone(gateway)
    val release = phone.check()
    listOf(
      "无法读取" to null,
      "不是本应用" to genuine.copy(name = "com.tarvo.lumo"),
      "版本不符" to genuine.copy(versionCode = 110),
      "签名" to genuine.copy(signers = setOf("another key")),
      "签名" to genuine.copy(signers = emptySet())
    ).forEach { (reason, found) ->
      phone.found = found
      refused(reason) { phone.download(release) }
    }
    val unreadable = installed.copy(signers = emptySet())
    assertContains(objectionTo(unreadable.copy(versionCode = 109), unreadable, release)!!, "签名")
    assertContains(objectionTo(installed, installed, release.copy(versionCode = 108))!!, "版本新")

    phone.found = genuine
    phone.download(release)
    phone.found = genuine.copy(signers = setOf("another key"))
    refused("签名") { phone.install(release) }
  }

  fun `what makes no sense is no release`() {
    val good = "version: 0.1.9\nversionCode: 109\nsize: 5\nsha256: ${"a".repeat(64)}"
    assertEquals(Release("0.1.9", 109, 5, "a".repeat(64), ""), readRelease(good))
    listOf(
      "",
      "<html></html>",
      good.replace("109", "-1"),
      good.replace("109", "9999999999"),
      good.replace("size: 5", "size: 5000000000"),
      good.replace("aaaa", "../a"),
      good.replace("\n", "\n\n")
    ).forEach { text -> refused("更新信息") { readRelease(text) } }
  }

  fun `a site that leads elsewhere, never ends or is not secure is refused`() {
    val elsewhere = { exchange: HttpExchange ->
      exchange.responseHeaders["Location"] = gateway
      exchange.sendResponseHeaders(302, -1)
    }
    withSite(elsewhere) { refused("暂时无法使用") { UpdateSite(ROOT, it).latest() } }
    val endless = { exchange: HttpExchange ->
      exchange.sendResponseHeaders(200, 0)
      repeat(100) { exchange.responseBody.write(ByteArray(1024)) }
    }
    withSite(endless) { refused("过长") { UpdateSite(ROOT, it).latest() } }
    refused("不安全") { UpdateSite(ROOT.replace("https", "http"), null).latest() }
  }

  fun `a site may send the whole package in place of a part, and more than that`() {
    publish(109)
    val phone = Phone(gateway)
    val release = phone.check()
    phone.pauseHalfWay(release)
    val whole = { exchange: HttpExchange ->
      exchange.sendResponseHeaders(200, release.size + 100)
      exchange.responseBody.write(File(site, "app.apk").readBytes() + ByteArray(100))
    }
    withSite(whole) { other ->
      val rest = phone.part()
      Transfer { _, _ -> }.run(UpdateSite(ROOT, other), release, rest)
      assertPublished(rest)
    }
  }
}

/** Takes the address of an update site, the folder that it publishes, and one with packages to publish. */
fun main(values: Array<String>) {
  val tests = Tests(values[0], File(values[1]), File(values[2]))
  for (test in Tests::class.java.declaredMethods.filter { ' ' in it.name }.sortedBy { it.name }) {
    try {
      test.invoke(tests)
    } catch (failure: java.lang.reflect.InvocationTargetException) {
      println("✕ ${test.name}")
      throw failure.targetException
    }
    println("✓ ${test.name}")
  }
}
