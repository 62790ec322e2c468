@file:Suppress("FunctionName")

package expo.modules.kotlin.modules

import android.content.Context
import expo.modules.kotlin.Promise

// What the module uses of Expo's core, which is no library of its own: enough to call it as the app does.

class AppContext(val reactContext: Context?)

abstract class Module {
  lateinit var appContext: AppContext

  abstract fun definition(): ModuleDefinitionData
}

class ModuleDefinitionData(val name: String, val functions: Map<String, (List<Any?>, Promise) -> Unit>)

class ModuleDefinitionBuilder {
  var name = ""
  val functions = mutableMapOf<String, (List<Any?>, Promise) -> Unit>()

  fun Name(name: String) {
    this.name = name
  }

  fun Function(name: String, body: () -> Any?) = AsyncFunction(name, body)

  fun AsyncFunction(name: String, body: () -> Any?) {
    functions[name] = { _, promise -> promise.resolve(body()) }
  }

  inline fun <R, reified P0> AsyncFunction(name: String, crossinline body: (P0) -> R) {
    functions[name] = { (first), promise -> promise.resolve(body(first as P0)) }
  }

  inline fun <R, reified P0, reified P1> AsyncFunction(name: String, crossinline body: (P0, P1) -> R) {
    functions[name] = { (first, second), promise -> promise.resolve(body(first as P0, second as P1)) }
  }

  @JvmName("AsyncFunctionWithPromise")
  inline fun <R, reified P0> AsyncFunction(name: String, crossinline body: (P0, Promise) -> R) {
    functions[name] = { (first), promise -> body(first as P0, promise) }
  }
}

fun Module.ModuleDefinition(block: ModuleDefinitionBuilder.() -> Unit) =
  ModuleDefinitionBuilder().apply(block).run { ModuleDefinitionData(name, functions) }
