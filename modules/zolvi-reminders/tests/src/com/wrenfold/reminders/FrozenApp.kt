package com.wrenfold.reminders

import java.io.RandomAccessFile

/** The app's process, stopped in the middle of a change. */
object FrozenApp {
  @JvmStatic
  fun main(arguments: Array<String>) {
    RandomAccessFile(arguments.single(), "rw").channel.lock()
    println("locked")
    Thread.sleep(Long.MAX_VALUE)
  }
}
