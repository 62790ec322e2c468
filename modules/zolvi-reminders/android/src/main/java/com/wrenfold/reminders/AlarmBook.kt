package com.wrenfold.reminders

private const val MINUTE = 60_000L
private const val DAY = 24 * 60 * MINUTE

/** How long it rings, rests and is put off, as its button says. */
private const val TURN = 10 * MINUTE

/** An alarm that comes later than this, because the phone was off, is only told of. */
private const val LATE = 15 * MINUTE

/** What an alarm does, and for how long at most. */
enum class State(val lasts: Long) {
  WAITING(Long.MAX_VALUE),
  RINGING(TURN),

  /** Quiet for a while, since nobody answers. */
  RESTING(TURN),

  /** Put off by the user. */
  SNOOZED(TURN),

  /**
   * Over, and remembered: a list that was planned a second earlier can't ring it twice, and if the clock stood ahead it is
   * still to come.
   */
  RUNG(DAY),
}

/** A reminder at the time for which it was planned; one that is moved is another. */
data class Moment(val id: String, val fireAt: Long)

data class Alarm(
  val moment: Moment,
  val title: String,
  val body: String,
  val stopLabel: String,
  val snoozeLabel: String,
  val channelName: String,
  val isTest: Boolean = false,
  val state: State = State.WAITING,
  /** When the state ends. */
  val until: Long = moment.fireAt,
  /** Since when it goes unanswered. */
  val since: Long = 0,
) {
  /** Whether it asks for an answer. */
  val isOpen get() = state == State.RINGING || state == State.RESTING

  /** Whether nobody has answered for a day. */
  val isGivenUp get() = isOpen && until - since >= DAY

  fun turn(to: State, now: Long) = copy(state = to, until = now + to.lasts)

  /** When the phone must wake for it. While it rings that is every minute, in case the ringing was killed. */
  fun wakesAt(now: Long): Long? = when (state) {
    State.RUNG -> null
    State.RINGING -> minOf(until, now + MINUTE)
    else -> until
  }
}

/** The alarms as they are now, and those of which only a notification can tell. */
class Passed(val alarms: List<Alarm>, val missed: List<Alarm>)

/** Lets time pass. Where no button can be shown that would stop it, an alarm rings for a minute. */
fun List<Alarm>.passTo(now: Long, canShow: Boolean = true): Passed {
  val missed = mutableListOf<Alarm>()
  val alarms = map { it.withinClock(now) }.mapNotNull { alarm ->
    when {
      alarm.until > now -> alarm
      alarm.state == State.RUNG -> null
      alarm.state == State.RINGING && !canShow -> alarm.over(now)
      alarm.until < now - LATE || alarm.isGivenUp ->
        alarm.over(now).also { if (it.state == State.RUNG) missed += alarm }
      alarm.state == State.RINGING -> alarm.turn(State.RESTING, now)
      else -> alarm.copy(
        state = State.RINGING,
        until = now + if (canShow) TURN else MINUTE,
        since = if (alarm.state == State.RESTING) alarm.since else now,
      )
    }
  }
  return Passed(alarms, missed)
}

/** After the clock was set back nothing lasts longer for it, and what is over may be still to come. */
private fun Alarm.withinClock(now: Long): Alarm = when (state) {
  State.WAITING -> this
  State.RUNG -> if (isAhead(now) && !isTest) copy(state = State.WAITING, until = moment.fireAt) else this
  else -> copy(until = minOf(until, now + state.lasts), since = minOf(since, now))
}

private fun Alarm.over(now: Long) = turn(State.RUNG, now).withinClock(now)

/**
 * Puts the app's list in the place of what is still ahead. What came due goes on while it stands; a test always does.
 */
fun List<Alarm>.replaceBy(list: List<Alarm>, standing: Set<Moment>, now: Long): List<Alarm> {
  val goesOn = standing + list.map { it.moment }.filter { it.fireAt <= now }
  val kept = filter { it.isTest || !it.isAhead(now) && it.moment in goesOn }
  val known = kept.mapTo(HashSet()) { it.moment }
  return kept + list.filter { known.add(it.moment) }
}

private fun Alarm.isAhead(now: Long) = (state == State.WAITING || state == State.RUNG) && moment.fireAt > now

/** The user's answer to those that were shown: snoozed, or rung for good. */
fun List<Alarm>.answer(shown: Set<Moment>, state: State, now: Long): List<Alarm> =
  map { if (it.moment in shown) it.turn(state, now) else it }
