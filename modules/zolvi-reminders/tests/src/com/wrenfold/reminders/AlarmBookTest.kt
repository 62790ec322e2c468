package com.wrenfold.reminders

import org.junit.Assert.assertEquals
import org.junit.Assert.fail
import org.junit.Test
import kotlin.random.Random

private const val MINUTE = 60_000L
private const val HOUR = 60 * MINUTE
private const val DAY = 24 * HOUR

fun alarm(id: String, fireAt: Long) = Alarm(Moment(id, fireAt), "见客户", "", "停止", "10 分钟后再响", "闹钟")

private fun List<Alarm>.moments(which: (Alarm) -> Boolean): Set<Moment> =
  filter(which).mapTo(HashSet()) { it.moment }

/** A phone, its schedule and its user, who knows in plain sets what must ring. */
private class Life(seed: Int) {
  private val random = Random(seed)
  private val story = StringBuilder("seed $seed")
  private var now = 100 * DAY
  private var book = emptyList<Alarm>()
  private var wakes = emptyMap<Moment, Long>()

  private var schedule = emptySet<Moment>()

  /** What the app has last handed over, or what came due since. */
  private var promised = emptySet<Moment>()

  /** What has begun to ring, though the clock may have been set back since. */
  private val begun = mutableSetOf<Moment>()
  private val over = mutableSetOf<Moment>()
  private val putOff = mutableMapOf<Moment, Long>()

  /** Force-stopped apps get no alarms until they are opened. */
  private var isStopped = false

  private fun change(mayMiss: Boolean = false, step: List<Alarm>.() -> List<Alarm> = { this }) {
    val passed = book.step().passTo(now)
    if (!mayMiss && passed.missed.isNotEmpty()) judge("missed ${passed.missed}")
    passed.missed.forEach { over += it.moment }
    book = passed.alarms
    // What was silent for so long may as well wait for its time, if that is ahead again.
    if (mayMiss) forget(book.moments { it.state == State.WAITING && it.until > now })
    wakes = book.mapNotNull { alarm -> alarm.wakesAt(now)?.let { alarm.moment to it } }.toMap()
    check()
  }

  private fun sleep(time: Long) {
    val end = now + time
    while (!isStopped) {
      val next = wakes.values.minOrNull()?.takeIf { it <= end } ?: break
      now = maxOf(now, next)
      change()
    }
    now = end
  }

  private fun check() {
    forget(over.filterTo(HashSet()) { it.fireAt > now }) // the clock was set back
    begun += promised.filter { it.fireAt <= now }
    putOff.replaceAll { _, until -> minOf(until, now + 10 * MINUTE) }
    putOff.values.removeAll { it <= now }
    val states = book.associateBy { it.moment }
    for (moment in promised) {
      val state = states[moment]?.state
      val isOpen = state == State.RINGING || state == State.RESTING
      val right = when {
        moment !in begun -> wakes[moment] == moment.fireAt
        moment in over -> !isOpen && state != State.SNOOZED
        moment in putOff -> state == State.SNOOZED && wakes.getValue(moment) <= now + 10 * MINUTE
        else -> isOpen && wakes.getValue(moment) <= now + 10 * MINUTE
      }
      if (!right) judge("$moment is $state")
      val isLookedAfter = state != State.RINGING || wakes.getValue(moment) <= now + MINUTE
      if (!isLookedAfter) judge("nothing looks after $moment")
    }
    for (alarm in book) if (alarm.isOpen && alarm.moment !in promised) judge("${alarm.moment} rings unasked")
  }

  private fun forget(ahead: Set<Moment>) {
    begun -= ahead
    over -= ahead
    putOff -= ahead
  }

  private fun judge(fault: String): Nothing {
    fail("$fault at $now\n$story")
    error(fault)
  }

  /** The app plans, and takes a while to hand its plan over. */
  private fun open() {
    val planned = now
    sleep(random.nextLong(3_000))
    val list = schedule.filter { it.fireAt > planned }
    val due = planned - DAY..planned + 5 * MINUTE
    val standing = schedule.filterTo(HashSet()) { it.fireAt in due }
    isStopped = false
    forget(begun.filterTo(HashSet()) { it.fireAt > now && it !in standing })
    promised = promised.filterTo(HashSet()) { it.fireAt <= now && it in standing } + list
    change(mayMiss = true) { replaceBy(list.map { alarm(it.id, it.fireAt) }, standing, now) }
  }

  private fun wakeAt(time: Long) {
    now = time
    if (!isStopped) change(mayMiss = true)
  }

  private fun answer(state: State) {
    if (isStopped) return
    val open = book.moments { it.isOpen }
    if (state == State.RUNG) over += open else putOff += open.associateWith { now + 10 * MINUTE }
    change { answer(open, state, now) }
  }

  private fun step() {
    val deed = random.nextInt(12)
    story.append("\n$now: $deed")
    when (deed) {
      0, 1 -> schedule = schedule + Moment("e${random.nextInt(9)}", now + random.nextLong(2 * HOUR))
      2 -> schedule = schedule.drop(1).toSet()
      3, 4 -> open()
      5 -> answer(State.RUNG)
      6 -> answer(State.SNOOZED)
      // The phone is off, or its clock is set.
      7 -> wakeAt(now + random.nextLong(HOUR))
      8 -> wakeAt(now + random.nextLong(-HOUR, HOUR))
      9 -> isStopped = isStopped || random.nextInt(5) == 0
      else -> sleep(random.nextLong(HOUR))
    }
  }

  fun live() = repeat(80) { step() }
}

class AlarmBookTest {
  @Test
  fun `whatever happens, an alarm rings until it is answered, and not again`() {
    val seeds = System.getenv("SEEDS")?.toInt() ?: 500
    for (seed in 0 until seeds) Life(seed).live()
  }

  @Test
  fun `unanswered it rings for half of a day, and then only a notification tells of it`() {
    var alarms = listOf(alarm("client", DAY))
    var minutes = 0
    for (now in DAY..2 * DAY + HOUR step MINUTE) {
      val passed = alarms.passTo(now)
      alarms = passed.alarms
      if (alarms.single().state == State.RINGING) minutes += 1
      if (passed.missed.isNotEmpty()) assertEquals(1, (now - DAY) / DAY)
    }
    assertEquals(State.RUNG, alarms.single().state)
    assertEquals(12 * 60.0, minutes.toDouble(), 10.0)
  }
}
