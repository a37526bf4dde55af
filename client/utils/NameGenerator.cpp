/*
 * Holds the lists that GenerateName draws from. Its first random number chooses the kind of name:
 * above 0.9 a full name is taken as it stands, otherwise a first and a last name are drawn and
 * joined by a blank. Each list is indexed by a random number times its size, rounded down, so a
 * list may grow or shrink without a change elsewhere, but must not be empty.
 */
#include "client/utils/NameGenerator.h"

// clang-format off
static constexpr std::string_view FIRST_NAMES[] = {
    "Ada", "Bruno", "Carla", "Dario", "Edda", "Felix", "Greta", "Hugo", "Ilka", "Jonas", "Kira", "Leon", "Mira", "Nils", "Oona",
    "Pavel", "Quinn", "Rosa", "Sven", "Tilda", "Ugo", "Vera", "Wanda", "Xaver", "Yara", "Zeno", "Alma", "Basil", "Cleo", "Dunja",
    "Emil", "Fanny", "Gregor", "Henrietta", "Igor", "Jette", "Kaspar", "Lotte", "Marlon", "Nora", "Oskar", "Paula", "Ralf",
    "Selma", "Theo", "Ursula", "Viktor", "Willa", "Yorick", "Zelda", "Maximiliana", "Bartholomeusz", "Ivo", "Juna", "Milo",
    "Penny", "Rufus", "Stella", "Tycho", "Ophelia", "Anton", "Britta", "Clemens", "Delia", "Hunter", "Archer", "Mason", "Carter",
    "Logan", "Parker", "Reed", "Stone", "Blaze", "Falcon", "Frost", "Milo", "Nora", "Stella"};

// Some of these, from "Hunter" to "Frost", are first names too. GenerateName draws the last name
// again while it equals the first, which needs at least one last name that differs. "Piston",
// "Rivet", "Flint" and "Steele" stand twice here.
static constexpr std::string_view LAST_NAMES[] = {
    "Ashford", "Barrow", "Calder", "Dunmore", "Eastman", "Farley", "Garrow", "Holloway", "Ironside", "Jessop", "Kettle", "Larkin",
    "Marlow", "Norwood", "Oakes", "Pickett", "Quill", "Rivet", "Sawyer", "Tanner", "Underhill", "Varga", "Wexford", "Yarrow",
    "Zander", "Anvil", "Bolt", "Copper", "Dynamo", "Ember", "Flint", "Gasket", "Hammer", "Ingot", "Joiner", "Keystone", "Lever",
    "Magnet", "Nickel", "Oilcan", "Piston", "Quarry", "Ratchet", "Spanner", "Turbine", "Valve", "Welder", "Axle", "Bellows",
    "Crank", "Diesel", "Engine", "Foundry", "Girder", "Hinge", "Iron", "Jolt", "Kiln", "Lathe", "Motor", "Nozzle", "Pulley",
    "Rust", "Socket", "Torque", "Vise", "Wrench", "Blackwater", "Greenfield", "Redfern", "Whitlock", "Goldman", "Silver",
    "Bronson", "Steele", "Cobalt", "Tin", "Mercer", "Lockwood", "Harrow", "Sparks", "Underwood", "Hunter", "Archer", "Mason",
    "Carter", "Logan", "Parker", "Reed", "Stone", "Blaze", "Falcon", "Frost", "Piston", "Rivet", "Flint", "Steele"};

// These are used alone, without a last name, so an entry may have blanks, digits or a title of its
// own. "Rustolf" stands twice.
static constexpr std::string_view FULL_NAMES[] = {
    "Boltimore", "Clankster", "Gearwin", "Rustolf", "Sprocketta", "Wattson", "Voltina", "Torquil", "Axelrod", "Ferrol",
    "Cogsworthy", "Tinnifer", "Nutmeg", "Boltzer", "Clatterbach", "Dynamike", "Electrude", "Flangela", "Gasketeer", "Hydraulix",
    "Ironella", "Jackhammond", "Kilowatts", "Leverett", "Nozzler", "Ohmsley", "Pistonia", "Quadrobert", "Ratchetta", "Servotta",
    "Transistorius", "Unibolt", "Weldon", "Zinkerbell", "Brasso", "Chromelia", "Drillbert", "Enginald", "Forgemund", "Grindella",
    "Hingis", "Ingotto", "Joltrude", "Klaxonia", "Latheena", "Nickelas", "Oilver", "Quenchard", "Rivetta", "Solderina", "Tankred",
    "Voltaro", "Wrenchley", "Xylobot", "Yokelbot", "Bumperto", "Crankelina", "Dentbert", "Exhausta", "Fusella", "Gyrovanni",
    "Hubcapone", "Ignitia", "Zed", "Bearingo", "Cablestair", "Dieselotte", "Flywheela", "Hammerlinde", "Plugsy", "Springfried",
    "Rustolf", "Unit7", "RX40", "Mk2", "Bot99", "T-Bolt", "Clang-Clang", "Tick-Tock", "Zig-Zag", "Ohm-Me-Go", "K-77", "B-52b",
    "Dr.Cog", "Prof.Rust", "Lady Gasket", "Captain Sprocket", "Baron Overload", "Old Clanker", "Sir Leaksalot", "Duke of Diesel",
    "Queen of Sparks", "Gunhild Bolt from Rusthill"};
// clang-format on

std::span<const std::string_view> NameGenerator::firstNames() { return FIRST_NAMES; }
// With 0.5 for every draw, the 78 first names give index 39, "Nora", and these 97 give 48.5, cut
// to 48, "Bellows": the player is "Nora Bellows".
std::span<const std::string_view> NameGenerator::lastNames() { return LAST_NAMES; }
// The span points into a static array, so it stays valid for the whole run.
std::span<const std::string_view> NameGenerator::fullNames() { return FULL_NAMES; }
