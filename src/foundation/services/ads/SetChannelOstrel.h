#pragma once
#include "foundation/app/gameplay/GameplayManager.h"

namespace App {

/// Decides by the graphics quality whether the billboards of the city may show videos.
class SetChannelOstrel final : public GameplayManager {
    ENGINE_TYPE(SetChannelOstrel)
public:
    void SetChannel();
    bool AllowsVideos() const { return m_AllowsVideos; }
    /// The channel that a billboard asks for its advert.
    std::string ChannelName(bool isShrunkToFit) const {
        return (isShrunkToFit ? m_channelName_Shrink2Fit : m_channelName_0_65) + (m_AllowsVideos ? "" : "_NV");
    }

private:
    void OnInitialize() override { SetChannel(); }

    std::string m_channelName_Shrink2Fit = "1.00_Shrink2Fit", m_channelName_0_65 = "0.65_1";
    bool m_AllowsVideos = false;
};

}
