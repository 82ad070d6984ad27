/*
 * Declares the functions that make each sound, and the enums that choose between kinds of it. The
 * answers are passed on as functions: ShotIn and AddRoom call them with the channel's number, from
 * 1, so that left and right get different echoes. A Sound comes back by value, ready for more
 * parts to be added.
 */
#pragma once
// One function for each sound. What differs between two of a kind is a parameter.
#include "Synth.h"

#include <string_view>

namespace synth {

enum class Ground { Stone, Sand, Wood };
enum class Foot { Pad, Claws, Hoof };
enum class Mood { Call, Attack, Pain, Death };

// What places give back to one clap.
Wave HarbourAnswer(uint32_t seed);
Wave OpenAnswer(uint32_t seed);
Wave DesertAnswer(uint32_t seed);
Wave TempleAnswer(uint32_t seed);
Wave HallAnswer(uint32_t seed);

// A larger calibre lowers the filters and the punch and draws out the blast. It divides
// frequencies, so it must be above 0.
Sound Shot(double calibre, uint32_t seed);
// Two channels: the dry shot equally loud in both, the answer at about a third of its strength
// with the bass taken out. With `silencer` at 0 the low pass is skipped.
Sound ShotIn(Wave (*answer)(uint32_t), double calibre, uint32_t seed, double silencer = 0);  // in Hz
Sound Bolt(uint32_t seed);
Sound EmptyRifle();
Sound Struggle(uint32_t seed);
Sound Reload(uint32_t seed);  // with a bolt that turns
Sound ReloadByPull(uint32_t seed);
Sound ReloadByLever(uint32_t seed);
Sound ReloadSelfLoader(uint32_t seed);
// The bolt's main knocks fall at 1.64 s and 1.95 s, so the round has to go in between them, at
// 1.82 s.
Sound ReloadSingle(uint32_t seed);
Sound RaiseScope(uint32_t seed);
Sound CrystalShot();
Sound Flashbang();

Sound HunterCry(double size, Mood mood, uint32_t seed);  // size 1: as tall as a man; 3: the biggest
Sound HornCry(double pitch, Mood mood, uint32_t seed);
Sound BellowCry(double pitch, Mood mood, uint32_t seed);
Sound HuskCry(Mood mood, uint32_t seed);
Sound Hit(Sound cry, uint32_t seed);
Sound Step(double weight, Foot foot, Ground ground, uint32_t seed);
Sound BulletHit();
Sound Walk(uint32_t seed);
Sound BodyFall(double weight, uint32_t seed);

Sound Harbour(uint32_t seed);
Sound QuayWater();
Sound Valley(uint32_t day);
Sound River();
Sound Waterfall();
Sound WreckWind();
Sound CraneChain();
Sound GullCalls();
Sound Island(uint32_t hour);
Sound SteamVent();
Sound Campfire();

double Pitch(std::string_view note);  // "d3", "bb2", "f#4"
Sound MenuMusic();
Sound IdleMusic();
Sound AlertMusic();
Sound WinPhrase();
Sound LosePhrase();
Sound CalmBed();
Sound AlarmBed();

Sound ButtonClick();
Sound ButtonSwitch();
Sound ChangePage();
Sound ChangeMap();
Sound ChangeGameMode();
Sound PopupMove();
Sound PopupClose();
Sound Refused();
Sound Notch(uint32_t seed);
Sound ClockTick();
Sound SpecialOffer();
Sound AddItem();
Sound GunSelect();
Sound SwitchGun();
Sound GunUpgrade();
Sound GunStatsUpgrade();
Sound AchievementClaim();
Sound LevelUp();
Sound LevelRise();
Sound LevelStar();
Sound CountUp();
Sound RowCounted();
Sound StoneMotion();
Sound ZoomDial();
Sound ScopeBreath();
Sound ThermalOn();
Sound ThermalHum();
Sound ThermalOff();
Sound ThermalRecharge();
Sound SlowDown();
Sound BulletClimb();
Sound CloseFightStart();
Sound CloseFightBreath();
Sound CloseFightClimb();
Sound CloseFightStinger();
Sound CloseFightLost();

}
