package com.tarvo.updater.releases

data class Release(
  val version: String,
  val versionCode: Int,
  /** Of the package, in bytes. */
  val size: Long,
  /** Of the package, in lower-case hexadecimal. */
  val sha256: String,
  val notes: String
)

private const val HIGHEST_VERSION_CODE = 2_100_000_000
private const val LARGEST_PACKAGE = 1L shl 30

/**
 * Reads what the update site says of a release: a line for each fact, such as "versionCode: 109", then an
 * empty line, then the notes.
 */
fun readRelease(text: String): Release {
  val facts = text.substringBefore("\n\n").lines()
    .associate { line -> line.substringBefore(": ") to line.substringAfter(": ", "") }
  fun fact(name: String, form: String) =
    facts[name]?.takeIf(Regex(form)::matches) ?: throw Refusal("更新信息无法识别，请稍后重试")

  fun number(name: String, highest: Long) =
    fact(name, "[1-9][0-9]{0,9}").toLong().also {
      if (it > highest) throw Refusal("更新信息超出范围，请稍后重试")
    }
  return Release(
    version = fact("version", "[0-9A-Za-z.+-]{1,40}"),
    versionCode = number("versionCode", HIGHEST_VERSION_CODE.toLong()).toInt(),
    size = number("size", LARGEST_PACKAGE),
    sha256 = fact("sha256", "[0-9a-f]{64}"),
    notes = text.substringAfter("\n\n", "").trim()
  )
}
