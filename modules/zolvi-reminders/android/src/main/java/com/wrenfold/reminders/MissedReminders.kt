package com.wrenfold.reminders

import android.content.BroadcastReceiver
import android.content.Context
import android.content.Intent

private const val DAY = 24 * 60 * 60_000L

/**
 * The ordinary reminders that wait. They are the notification library's, which after a restart drops those whose time came
 * while the phone was off or still locked.
 */
class WaitingReminders(context: Context) {
  private val times = context.getSharedPreferences("zolvi-reminders", Context.MODE_PRIVATE)

  fun replaceBy(reminders: List<Moment>) {
    val change = times.edit().clear()
    for ((id, fireAt) in reminders) change.putLong(id, fireAt)
    change.commit()
  }

  /** Those that are late, but not so late that they would only confuse. */
  fun late(now: Long): Set<String> = times.all.filterValues { it is Long && it in now - DAY..now }.keys
}

/**
 * Hears of a restart before the library does, and sends it what its own alarms would have sent. What it has shown already
 * it no longer knows, and ignores.
 */
class MissedReminders : BroadcastReceiver() {
  override fun onReceive(context: Context, intent: Intent) {
    for (id in WaitingReminders(context).late(System.currentTimeMillis())) {
      context.sendBroadcast(
        Intent("expo.modules.notifications.NOTIFICATION_EVENT")
          .setClassName(context, "expo.modules.notifications.service.NotificationsService")
          .putExtra("type", "trigger")
          .putExtra("identifier", id),
      )
    }
  }
}
