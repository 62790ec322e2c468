package androidx.test.platform.app

import android.app.Instrumentation
import android.os.Bundle

/** Told of by the test runner; nobody asks it. */
object InstrumentationRegistry {
  @JvmStatic
  fun registerInstance(instrumentation: Instrumentation?, arguments: Bundle?) = Unit
}
