#pragma once

namespace engine {
class Sceneling;
}

namespace App {

/// Somebody who fights has the breath for a remark: he boasts, and pleads once he is nearly beaten.
void TalkInFight(const engine::Ref<engine::Sceneling>& fighter);

}
