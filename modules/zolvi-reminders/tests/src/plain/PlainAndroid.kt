package plain

import android.app.Instrumentation
import android.os.Bundle
import org.robolectric.RobolectricTestRunner
import org.robolectric.android.internal.AndroidTestEnvironment
import org.robolectric.internal.AndroidSandbox.TestEnvironmentSpec
import org.robolectric.internal.ShadowProvider
import org.robolectric.pluginapi.Sdk
import org.robolectric.pluginapi.TestEnvironmentLifecyclePlugin
import javax.inject.Named

/** Runs tests on Android's own code without the test library that only Google's repository has. */
class PlainAndroid(test: Class<*>) : RobolectricTestRunner(
  test,
  defaultInjector().bind(TestEnvironmentSpec::class.java, TestEnvironmentSpec(Plain::class.java)).build(),
) {
  class Plain(
    @Named("runtimeSdk") runtime: Sdk,
    @Named("compileSdk") compiled: Sdk,
    shadows: Array<ShadowProvider>,
    plugins: Array<TestEnvironmentLifecyclePlugin>,
  ) : AndroidTestEnvironment(runtime, compiled, shadows, plugins) {
    override fun pickInstrumentation() = object : Instrumentation() {
      override fun runOnMainSync(work: Runnable) = work.run() // the tests run there

      override fun finish(resultCode: Int, results: Bundle?) = Unit
    }
  }
}
