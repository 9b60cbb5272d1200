// The keys of engine::settings() that more than one file reads or writes.
#pragma once

namespace game::setting {

inline constexpr char kUniqueNumber[] = "UniqueNumber";
inline constexpr char kLastLoginStyle[] = "LastLoginStyle";
inline constexpr char kLastLoginServerName[] = "LastLoginServerName";
inline constexpr char kUserName[] = "UserName";
// A secret: read and write it with `secret` and `setSecret`.
inline constexpr char kPassword[] = "PassWord";
inline constexpr char kStartUpStep[] = "StatBehavior";
// Each holds a flag or a volume.
inline constexpr char kMusicOn[] = "SoundMusicOn";
inline constexpr char kEffectsOn[] = "SoundEffectOn";
inline constexpr char kFightSpeed[] = "FightSpeed";
inline constexpr char kIdleTimerDisabled[] = "IdleTimerDisabled";
// The latest mission event: whether there is one to show, its mission and its DataChangedType.
inline constexpr char kMissionStatus[] = "missionStatus";
inline constexpr char kMissionId[] = "missionId";
inline constexpr char kMissionType[] = "missionType";

}  // namespace game::setting
