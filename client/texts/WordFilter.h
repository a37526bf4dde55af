#pragma once

#include <array>
#include <string_view>

/// What is masked in texts of other players, English first, then German, in plain lower-case letters and with the usual disguises.
/// The filter goes through it in order, so a longer word stands before the shorter one in it.
/// A blank at an end belongs to the word: it keeps harmless words whole.
// clang-format off
inline constexpr std::array<std::string_view, 283> wordFilter{
    "motherfucker", "m0therfucker", "motherfuck", "mother fucker", "clusterfuck", "fuckface", "fuckhead", "fucking", "fuckin",
    "fucker", "fucked", "fuck", "fukk", "fuk u", "f u c k", "f_u_c_k", "f.u.c.k", "f-u-c-k", "fvck", "phuck", "fukin",
    "fuker", "fcuk", "fu ck", "f uck", "bullshit", "bullsh1t", "bullsh!t", "horseshit", "dipshit", "shithead", "shitface",
    "shitty", "shitting", "shit", "sh1t", "sh!t", "shi+", "sh1+", "s h i t", "s_h_i_t", "s.h.i.t", "5hit", "5h1t", "5h!t", "shyt",
    "sh-it", "son of a bitch", "bitches", "bitching", "bitch", "b1tch", "b!tch", "bi+ch", "b1+ch", "b i t c h", "b_i_t_c_h",
    "biatch", "beeyotch", "bytch", "b!+ch", "dumbass", "jackass", "fatass", "assholes", "asshole", "assh0le", "a55hole",
    "a55h0le", "assh0l3", "ass hole", "a s s h o l e", "arsehole", "arseh0le", "ars3hole", "asswipe", "assclown", "asshat",
    " ass ", " a55 ", " arse ", "cocksucker", "c0cksucker", "c0cksuck", "cocksuck", "cockhead", "dickhead", "d1ckhead",
    "d!ckhead", "dickface", "dickwad", "d1ck", "d!ck", "d i c k", "d_i_c_k", "cunts", "cunt", "cun+", "c u n t", "c_u_n_t",
    "cvnt", "twats", "twat", "tw4t", "twa+", "wankers", "wanker", "w4nker", "wank3r", "w_a_n_k", "wanking", "bastards",
    "bastard", "b4stard", "bas+ard", "b45tard", "ba5tard", "bastrd", "whores", "whore", "wh0re", "wh0r3", "whor3", "w h o r e",
    "w_h_o_r_e", "slutty", "sluts", "slut", "5lut", "slu+", "s l u t", "s_l_u_t", "douchebag", "d0uchebag", "douche bag",
    "douch3bag", "pissed off", "pissoff", "piss off", "pi55 off", "p1ss off", "pisshead", "bollocks", "b0llocks", "boll0cks",
    "bollox", "b0llox", "blowjob", "bl0wjob", "blowj0b", "bl0wj0b", "blow job", "handjob", "handj0b", "pornhub", "porno", "p0rno",
    "porn0", "p0rn0", "pornstar", "porn", "p0rn", "pr0n", "p o r n", "dildos", "dildo", "d1ldo", "dild0", "d1ld0", "d!ldo",
    "boobs", "b00bs", "bo0bs", "boob5", "b00b5", "titties", "ti++ies", "t1tties", "tittys", "pussy", "pu55y", "pussies",
    "puss1es", "jizz", "j1zz", "j!zz", "masturbat", "mas+urbat", "m4sturbat", "orgasm", "0rgasm", "org4sm", "penis", "pen1s",
    "p3nis", "p3n1s", "pen!s", "vagina", "vag1na", "v4gina", "vag!na", "heil hitler", "adolf hitler", "hitler", "h1tler",
    "hi+ler", "h1+ler", "hitl3r", "h!tler", "hit1er", "h i t l e r", "nazis", "nazi", "n4zi", "naz1", "n4z1", "naz!", "n a z i",
    "n_a_z_i", "sieg heil", "siegheil", "white power", "al qaeda", "alqaeda", "al-qaeda", "bin laden", "binladen", "b1n laden",
    "ku klux", "kukluxklan", "kill yourself", "kill urself", "k1ll yourself", " kys ",

    "scheisskerl", "scheisse", "scheiße", "schei55e", "sche1sse", "sch3isse", "scheiss", "scheiß", "verschissen", "arschgeige",
    "arschloch", "ar5chloch", "arschl0ch", "4rschloch", "arschlöcher", " arsch", "wichser", "w1chser", "wich5er", "wichsen",
    "wixxer", "wixer", "hurensohn", "hur3nsohn", "hurens0hn", "hurensöhne", "hure", "nutten", "nutte", "nu++e", "ficker",
    "gefickt", "fick dich", "f1ck dich", "ficken", "f1cken", "fick3n", "fotzen", "fotze", "f0tze", "fo+ze", "miststück",
    "mistkerl", "schlampe", "schl4mpe", "verpiss dich", "drecksau", "drecksack", "dr3cksau"};
// clang-format on

/// Ordinary words of some language have these in them, such as "combinazione" and "odporność": they are masked where they stand alone.
inline constexpr std::array<std::string_view, 14> wholeWords{"fatass", "cunt",  "twat", "wanker", "wanking", "porno",  "porn",
                                                             "penis",  "nazis", "nazi", "hure",   "nutte",   "ficker", "schlampe"};

/// What stands in the place of a masked word, whatever its length.
inline constexpr std::string_view wordFilterFix = "###";
