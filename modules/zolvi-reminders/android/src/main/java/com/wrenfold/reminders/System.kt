package com.wrenfold.reminders

import android.content.Context

/** A service that every phone has. */
inline fun <reified T : Any> Context.system(): T = getSystemService(T::class.java)!!
