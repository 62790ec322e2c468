package com.wrenfold.reminders

import android.content.Context
import android.content.Intent
import android.os.Build
import expo.modules.kotlin.Promise
import expo.modules.kotlin.modules.Module
import expo.modules.kotlin.modules.ModuleDefinition

/** What the app can ask of the alarms. All calls share one thread: none waits for the user but `permission(true)`. */
class ZolviRemindersModule : Module() {
  private val context: Context get() = requireNotNull(appContext.reactContext)
  private val settings get() = PhoneSettings(context)
  private val permission get() = if (settings.canRing) "granted" else "notDetermined"

  override fun definition() = ModuleDefinition {
    Name("ZolviReminders")

    Function("brand") { Build.BRAND }

    AsyncFunction("status") { settings.status() }

    AsyncFunction("open") { setting: String ->
      val pages = settings.pages(setting).map { it.addFlags(Intent.FLAG_ACTIVITY_NEW_TASK) }
      if (context.openFirst(pages)) "opened" else "unavailable"
    }

    AsyncFunction("permission") { request: Boolean, promise: Promise ->
      val answer = { promise.resolve(permission) }
      if (request && settings.missing().isNotEmpty()) RightsActivity.ask(context, answer) else answer()
    }

    AsyncFunction("testAlarm") { entry: Map<String, Any?> ->
      val alarm = alarmFrom(entry)
      Alarms(context).test(alarm.copy(isTest = true, state = State.SNOOZED))
    }

    AsyncFunction("reconcile") { entries: List<Map<String, Any?>>, standing: List<Map<String, Any?>> ->
      Alarms(context).reconcile(entries.map(::alarmFrom), standing.mapTo(HashSet(), ::momentFrom))
    }

    AsyncFunction("remember") { reminders: List<Map<String, Any?>> ->
      WaitingReminders(context).replaceBy(reminders.map(::momentFrom))
    }

    AsyncFunction("clear") {
      WaitingReminders(context).replaceBy(emptyList())
      Alarms(context).clear()
    }
  }
}

private fun momentFrom(entry: Map<String, Any?>) =
  Moment(entry["id"] as String, (entry["fireAt"] as Number).toLong())

private fun alarmFrom(entry: Map<String, Any?>) = Alarm(
  moment = momentFrom(entry),
  title = entry["title"] as String,
  body = entry["body"] as String? ?: "",
  stopLabel = entry["stopLabel"] as String,
  snoozeLabel = entry["snoozeLabel"] as String,
  channelName = entry["channelName"] as String,
)
