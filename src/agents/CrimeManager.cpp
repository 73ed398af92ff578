/*
 * Describes CrimeManager to the engine, with maxCrime as the one field in the description. The
 * star count and the progress towards the next star are not part of it.
 */
#include "agents/CrimeManager.h"
#include "engine/core/Describe.h"
#include "engine/core/NotBuiltYet.h"

ENGINE_DESCRIBE(App::CrimeManager) { type.Field("maxCrime", &CrimeManager::maxCrime); }

namespace App {

void CrimeManager::SetCrime(float) { engine::NotBuiltYet(); }
float CrimeManager::CriminalityValue() const { return engine::NotBuiltYet(); }
void CrimeManager::SetBusted(bool) { engine::NotBuiltYet(); }
bool CrimeManager::Busted() const { return engine::NotBuiltYet(); }
void CrimeManager::ResetStates() { engine::NotBuiltYet(); }

}
