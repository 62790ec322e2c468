package com.wrenfold.reminders

import android.app.PendingIntent
import android.app.PendingIntent.FLAG_IMMUTABLE
import android.app.PendingIntent.FLAG_UPDATE_CURRENT
import android.content.Context
import android.content.Intent
import android.net.Uri

const val DUE = "com.wrenfold.reminders.DUE"
const val STOP = "com.wrenfold.reminders.STOP"
const val SNOOZE = "com.wrenfold.reminders.SNOOZE"

/** Lets the receiver do something later. What it is about stands in the data: extras don't tell two intents apart. */
fun Context.later(action: String, moments: Collection<Moment>): PendingIntent {
  val intent = Intent(this, AlarmReceiver::class.java)
    .setAction(action)
    .setData(dataOf(moments))
    .addFlags(Intent.FLAG_RECEIVER_FOREGROUND)
  return PendingIntent.getBroadcast(this, 0, intent, FLAG_IMMUTABLE or FLAG_UPDATE_CURRENT)
}

private fun dataOf(moments: Collection<Moment>): Uri {
  val data = Uri.Builder().scheme("alarm").authority("moments")
  for ((id, fireAt) in moments) data.appendQueryParameter("moment", "$fireAt $id")
  return data.build()
}

fun momentsOf(data: Uri?): Set<Moment> =
  data?.getQueryParameters("moment").orEmpty().mapTo(HashSet()) {
    val (fireAt, id) = it.split(' ', limit = 2)
    Moment(id, fireAt.toLong())
  }

/** By its name: before the phone's first unlock no query finds it. */
fun Context.opensApp(): PendingIntent = opens(Intent().setClassName(this, "$packageName.MainActivity"))

fun Context.opensRing(): PendingIntent = opens(Intent(this, RingActivity::class.java))

private fun Context.opens(intent: Intent): PendingIntent =
  PendingIntent.getActivity(this, 0, intent.addFlags(Intent.FLAG_ACTIVITY_NEW_TASK), FLAG_IMMUTABLE)
