package com.tarvo.updater

import androidx.core.content.FileProvider

/** Lets the system's installer read a downloaded package, and nobody else. */
class PackageProvider : FileProvider()
