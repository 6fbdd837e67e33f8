package com.tarvo.updater.releases

const val PAUSED = "E_CANCELLED"

/** Ends a step of an update. The message is for the user. */
class Refusal(message: String, val code: String = "E_UPDATE") : Exception(message)
