package com.wrenfold.reminders

import android.app.Activity
import android.content.Context
import android.content.Intent
import android.os.Bundle
import android.os.Handler
import android.os.Looper
import android.view.MotionEvent

/** Longer than Android takes to open a page, if it does. */
private const val OPENS_WITHIN = 5000L

/**
 * Leads through the pages of the missing rights, one after the other, without a face of its own. It knows by its window
 * when the user is back: the app's window may lie behind a sheet, and beside the settings it isn't even paused.
 */
class RightsActivity : Activity() {
  private val pages = ArrayDeque<List<Intent>>()

  override fun onCreate(savedState: Bundle?) {
    super.onCreate(savedState)
    opened = true
    if (savedState == null) pages += PhoneSettings(this).missing() // else whoever asked has gone
  }

  override fun onWindowFocusChanged(hasFocus: Boolean) {
    if (!hasFocus || isFinishing) return
    while (pages.isNotEmpty()) if (openFirst(pages.removeFirst())) return
    finish()
  }

  /** Where no page has come after all, nothing may lie between the user and the app. */
  override fun onTouchEvent(event: MotionEvent): Boolean {
    finish()
    return true
  }

  override fun finish() {
    super.finish()
    settle()
  }

  override fun onDestroy() {
    super.onDestroy()
    settle()
  }

  companion object {
    private val main = Handler(Looper.getMainLooper())
    private var opened = false
    private var whenBack: (() -> Unit)? = null

    /** Calls `whenBack` once, whatever happens: until then the app lets the user do nothing else. */
    fun ask(context: Context, whenBack: () -> Unit) {
      main.post {
        settle()
        this.whenBack = whenBack
        opened = false
        val intent = Intent(context, RightsActivity::class.java)
        context.startActivity(intent.addFlags(Intent.FLAG_ACTIVITY_NEW_TASK))
        main.postDelayed({ if (!opened) settle() }, OPENS_WITHIN)
      }
    }

    private fun settle() {
      val call = whenBack
      whenBack = null
      call?.invoke()
    }
  }
}
