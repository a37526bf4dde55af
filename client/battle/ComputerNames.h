#pragma once

#include <array>
#include <string_view>

/// Names for computer opponents that have none of their own. Two end in a blank that belongs to them.
// clang-format off
inline constexpr std::array<std::string_view, 110> computerNames{
    "Anvil", "Backhoe", "Bulkhead", "Clinker", "Crowbar", "Dozer", "Gantry", "Grindstone", "Hacksaw", "Ironclad", "Jackdaw",
    "Kingpin", "Lugnut", "Millwright", "Overdrive", "Pitfall", "Quicklime", "Rivetgun", "Sledge", "Scrapyard", "Steamroller",
    "Clockwork Landlord", "Undertow", "Vulcanite", "Wrecker", "Crankcase", "Backfire", "Blowtorch", "Tinderbox", "Stampede",
    "Turnstile", "Warhorn", "Thresher", "Mudlark", "Gearbox", "Fuse-9", "Haymaker", "Landslide", "Nightshift", "Pug", "Plowshare",
    "Riptide", "Sandblast", "Toolshed", "Crossfire", "Wrath ", "Boomslang", "Ramjaw", "Iron Curfew", "Rusty Verdict",
    "Broken Halo", "Copper Widow", "Grim Forklift", "Steel Orchard", "Loud Mercy", "Hollow Knuckle", "Burning Ledger",
    "Cold Furnace", "Black Piston", "Angry Anvil", "Last Bulldozer", "Silent Crane ", "Velvet Hammer", "Savage Toaster",
    "Brass Monsoon", "Dead Reckoner", "Heavy Weather", "Lead Balloon", "Molten Oath", "Nickel Tyrant", "Open Throttle",
    "Pale Rivet", "Quarry King", "Red Handbrake", "Scrap Prophet", "Thunder Barge", "Ugly Truce", "Violent Lathe", "Winter Tank",
    "Zinc Baron", "Diesel Saint", "Granite Jaw", "Harbour Ghost", "Loose Cannon", "Marsh Crusher", "Night Excavator",
    "Oil Duchess", "Powder Keg", "Mauler Mark 2", "Mauler Mark 5", "Dreadmill Mark 3", "Ironhoof Mark 7", "Crusher 40K",
    "Stomper 9K", "Grinder 12K", "Ravager 300", "Hailstorm 88", "Sentinel 404", "Trencher 17", "Basilisk 6", "Bastion 21",
    "Harrower 5.1", "Titan Press IV", "Siege Oven III", "TX-90", "Vandal 8", "KR-17", "Grim-5", "Boiler-66", "M.A.U.L."};
// clang-format on
