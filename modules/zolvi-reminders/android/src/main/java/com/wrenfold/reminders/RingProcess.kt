package com.wrenfold.reminders

import java.io.File

/** Whether this is the process in which alarms ring, which needs nothing of the app. */
fun isRingProcess(): Boolean = File("/proc/self/cmdline").readText().trimEnd('\u0000').endsWith(":ring")
