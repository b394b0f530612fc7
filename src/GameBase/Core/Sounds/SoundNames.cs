/*
 * Gives code a fixed name for each sound it asks SoundManager to play, fade or check. At its
 * creation, the manager reads the recipes from its folder and enters each under the recipe's own
 * name, and these values are looked up there, ignoring case. A value without a matching recipe
 * still compiles: playing or fading it in only logs a warning, and IsPlaying answers false without
 * one. A value and its recipe's name must therefore change together, while a constant can be
 * renamed freely along with its uses. Since constants are copied into the code that uses them,
 * other assemblies must be rebuilt after a value changes.
 */
namespace Quillfern.GameBase.Core.Sounds;

/// <summary>The names of the sounds. Their recipes are in the folder <c>sound</c>.</summary>
public static class SoundNames
{
    /// <summary>
    /// FadeOutSound decides by the recipe's Loop setting, not by this name, what happens at
    /// silence: a looping sound is paused and continues at the next FadeInSound, unless the caller
    /// passes stops. A sound that doesn't loop is stopped.
    /// </summary>
    public const string THEME = "Theme";
    public const string TICK = "Tick";
    /// <summary>
    /// SoundManager itself plays this for a pressed control that is neither silent nor a switch. A
    /// screen that also plays it for such a control would start it a second time for the same
    /// press.
    /// </summary>
    public const string SELECT = "Select";
    public const string UNLOCK = "Unlock";
    /// <summary>
    /// Takes the place of Select when the pressed control is a Toggle, or a Sheet whose IsSwitch is
    /// true. SoundPress checks IsSilent first, so a silent switch doesn't trigger it.
    /// </summary>
    public const string TOGGLE_SLIDE = "ToggleSlide";
    /// <summary>
    /// Lookups compare the whole name, so Unlock never finds this sound, although this name begins
    /// with it.
    /// </summary>
    public const string UNLOCK_JINGLE = "UnlockJingle";
    public const string FLY_THROUGH_O = "FlyThroughO";
    public const string CHIPS_REWARD = "ChipsReward";
    public const string CHIPS_FLY = "ChipsFly";
    public const string CHIPS_INCREASE = "ChipsIncrease";
    public const string PLAYER_JOIN = "PlayerJoin";
    public const string PLAYER_LEAVE = "PlayerLeave";
    public const string RAISEBAR_INCREASE = "RaisebarIncrease";
    public const string RAISEBAR_DECREASE = "RaisebarDecrease";
    public const string DEALER_BUTTON_MOVE = "DealerButtonMove";
    public const string CARD_DEAL = "CardDeal";
    public const string DEAL_FLOP = "DealFlop";
    public const string DEAL_TURN_RIVER = "DealTurnRiver";
    public const string SHOW_HIDE_CARDS = "ShowHideCards";
    public const string YOUR_TURN = "YourTurn";
    public const string DECISION_TIMER = "DecisionTimer";
    public const string ALL_IN = "AllIn";
    public const string BET_RAISE = "BetRaise";
    public const string CALL_CHECK = "CallCheck";
    public const string FOLD = "Fold";
    public const string PLAYER_WIN = "PlayerWin";
    public const string ON_FIRE = "OnFire";
    public const string CHIP_LEADER = "ChipLeader";
    public const string PLAYER_LOSE = "PlayerLose";
    public const string TOURNAMENT_WIN = "TournamentWin";
    public const string TOURNAMENT_LOSE = "TournamentLose";
    public const string DEALER_LAUGH = "DealerLaugh";
    public const string DEALER_GIGGLE = "DealerGiggle";
    public const string DEALER_CLAP = "DealerClap";
    public const string DEALER_SPRING_SHUFFLE = "DealerSpringShuffle";
    public const string STARS_MOVE_UP = "StarsMoveUp";
    public const string STARS_FLY = "StarsFly";
    public const string PEMBRIK_JUMP = "PembrikJump";
    public const string PEMBRIK_CHECKPOINT_REACHED = "PembrikCheckpointReached";
    public const string PEMBRIK_FINAL = "PembrikFinal";
    public const string MANSION_HUNT_POINTS_END = "MansionHuntPointsEnd";
    public const string LEVEL_UP = "LevelUp";
    public const string LEAGUE_PROMOTED = "LeaguePromoted";
    public const string LEAGUE_DEMOTED = "LeagueDemoted";
    public const string LEAGUE_CHECKPOINT = "LeagueCheckpoint";
    public const string CHEST_LAND = "ChestLand";
    public const string CHEST_UNLOCK = "ChestUnlock";
    public const string CHEST_OPEN = "ChestOpen";
    public const string REWARD_REVEAL_ITEM = "RewardRevealItem";
    public const string RECEIVED_CHEST_OVERVIEW = "ReceivedChestOverview";
    public const string RECEIVED_CHEST_ITEM = "ReceivedChestItem";
    public const string FIREWORK = "Firework";

    /// <summary>The sounds before a chest opens. The more valuable the chest, the longer its sound.</summary>
    public const string NORMAL_CHEST_OPENING = "NormalChestStart", GOLDEN_CHEST_OPENING = "GoldenChestStart", DIAMOND_CHEST_OPENING = "DiamondChestStart";
    public const string CARD_PACK_INTRO_CLASSIC = "CardPackIntro_cardpack_classic";
    /// <summary>
    /// The value ends in gold, not in golden like the constant. A recipe named after the constant's
    /// wording wouldn't be found.
    /// </summary>
    public const string CARD_PACK_INTRO_GOLDEN = "CardPackIntro_cardpack_gold";
    public const string CARD_PACK_INTRO_DIAMOND = "CardPackIntro_cardpack_diamond";
    public const string CARD_PACK_SPECIAL_CARD_START = "CardPackSpecialCardStart";
    public const string CARD_PACK_SPECIAL_CARD_END = "CardPackSpecialCardEnd";
    public const string CARD_PACK_EXPLOSION = "CardPackExplosion";
    public const string CARD_PACK_CARDS_DROP = "CardPackCardsDrop";
    public const string CARD_PACK_CARD_TURN_AROUND = "CardPackCardTurnAround";
    public const string CARD_PACK_CARD_UPGRADE_AVAILABLE = "CardPackCardUpgradeAvailable";
    public const string CARD_PACK_OVERVIEW = "CardPackOverview";
    public const string ROLL_DICE_INTRO = "RollDiceIntro";
    public const string ROLL_DICE = "RollDice";
    public const string ROLL_DICE_RESULT = "RollDiceResult";
    public const string WALK_TOKEN = "WalkToken";
    public const string LAND_TOKEN_LAST_TILE = "LandTokenLastTile";
    public const string LAND_TOKEN_CHANCE_TREASURE_CHEST_TILE = "LandTokenChanceTreasureChestTile";
    public const string SHOW_CHANCE_TREASURE_CHEST_CARD = "ShowChanceTreasureChestCard";
    public const string CLICK_TILE = "ClickTile";
    public const string UPGRADE_STREET_WITH_HOUSE = "UpgradeStreetWithHouse";
    public const string UPGRADE_STREET_WITH_HOTEL = "UpgradeStreetWithHotel";
    public const string UPGRADE_BOARD = "UpgradeBoard";

    /// <summary>Music and dice of the boardwalk's paid rolls, which take place at night.</summary>
    public const string PAID_ROLL_MUSIC_LOOP = "PaidRollMusicLoop";
    public const string PAID_ROLL_DICE_THROW = "PaidRollDiceThrow";
    /// <summary>
    /// This has a source of its own in the manager, apart from WalkToken, so fading or restarting
    /// one leaves the other as it is.
    /// </summary>
    public const string PAID_ROLL_WALK_TOKEN = "PaidRollWalkToken";
    /// <summary>
    /// This is a complete name and can be passed to PlaySound as it is. The constant for the
    /// spinner's end needs a digit first: for the second window, PaidRollMultiplierSpinnerEnd plus
    /// 2 gives PaidRollMultiplierSpinnerEnd2.
    /// </summary>
    public const string PAID_ROLL_MULTIPLIER_SPINNER_START = "PaidRollMultiplierSpinnerStart";

    /// <summary>
    /// The beginning of the names of three sounds, which end in 1, 2 and 3. Each is played when one of the three windows with the roll's
    /// multiplier stops.
    /// </summary>
    public const string PAID_ROLL_MULTIPLIER_SPINNER_END = "PaidRollMultiplierSpinnerEnd";

    /// <summary>The sounds that announce the total of the two dice, by which the piece moves in a paid roll: up to 6, and from 7 on.</summary>
    public const string PAID_ROLL_DICE_ROLLED_BELOW_SIX = "PaidRollDiceRolledBelowSix";
    /// <summary>
    /// Two dice give 2 to 12, so this sound covers 7 to 12 and the one above 2 to 6. A total of
    /// exactly 6 belongs to the one above, despite its name.
    /// </summary>
    public const string PAID_ROLL_DICE_ROLLED_ABOVE_SIX = "PaidRollDiceRolledAboveSix";
    public const string PAID_ROLL_CLAPPING = "PaidRollClapping";
    public const string PAID_ROLL_SHOW_CHANCE_TREASURE_CHEST_CARD = "PaidRollShowChanceTreasureChestCard";
    public const string PAID_ROLL_HIDE_CARD = "PaidRollHideCard";

    /// <summary>The sound of the first win in a paid roll, and that of all later wins.</summary>
    public const string PAID_ROLL_YOU_WON_1 = "PaidRollYouWon1", PAID_ROLL_YOU_WON_2 = "PaidRollYouWon2";
    /// <summary>
    /// Here the digits are already part of the values, so nothing may be appended.
    /// </summary>
    public const string PAID_ROLL_COUNT_UP_1 = "PaidRollCountUp1", PAID_ROLL_COUNT_UP_2 = "PaidRollCountUp2";
    /// <summary>
    /// ChipsFly and TowerChipsFly are separate sounds. Recipe names must differ in more than
    /// capitals, because the manager enters them with Add, which throws if a name is already there,
    /// and then its OnCreate fails.
    /// </summary>
    public const string PAID_ROLL_CHIPS_FLY = "PaidRollChipsFly";
    /// <summary>
    /// The values of this and the next two constants begin with ScratchCard, which the constants
    /// leave out. The recipes must carry the longer names.
    /// </summary>
    public const string BIG_WIN = "ScratchCardBigWin";
    public const string MEGA_WIN = "ScratchCardMegaWin";
    public const string ULTRA_WIN = "ScratchCardUltraWin";
    /// <summary>
    /// Whether the switch for music or the one for effects silences a sound depends on the type of
    /// the sound, not on the word Music in its name. Switching off sets the group volume to 0 and
    /// doesn't stop the sound.
    /// </summary>
    public const string SPINNING_WHEEL_MUSIC = "SpinningWheelBackgroundMusicPaidLevel1";
    public const string SPINNING_WHEEL_INTRO = "SpinningWheelIntro";
    public const string SPINNING_WHEEL_SPIN_BUTTON_CLICK = "SpinningWheelSpinButtonClick";
    public const string SPINNING_WHEEL_PIN_HIT = "SpinningWheelPinHit";
    public const string SPINNING_WHEEL_LANDS = "SpinningWheelLands";
    /// <summary>
    /// Wheel stands twice in this value. The recipe's name must repeat it too, or the lookup fails.
    /// </summary>
    public const string SPINNING_WHEEL_MOVE_BACK = "SpinningWheelWheelMoveBackToCenter";
    public const string TOWER_CARDS_DEALT = "TowerCardsDealt";
    public const string TOWER_CARD_FLIPS_OVER = "TowerCardFlipsOver";
    public const string TOWER_CORRECT_GUESS = "TowerCorrectGuess";
    public const string TOWER_INCORRECT_GUESS = "TowerIncorrectGuess";
    public const string TOWER_CASH_OUT = "TowerCashOut";
    public const string TOWER_YOU_WON = "TowerYouWon";
    public const string LUCKY_DICE_THROW = "LuckyDiceThrow";
    public const string LUCKY_DICE_WIN = "LuckyDiceWin";
    public const string LUCKY_DICE_LOSE = "LuckyDiceLose";
    public const string SCRATCH = "Scratch";
    public const string VAULT_LANDING = "VaultLanding";
    public const string VAULT_DOOR_OPENING = "VaultDoorOpening";
    public const string VAULT_DOOR_EXPLOSION = "VaultDoorExplosion";
    public const string TOWER_CHIPS_FLY = "TowerChipsFly";
    /// <summary>
    /// The value begins with SpinningWheel, unlike the constant, so search for the value when
    /// looking for the recipe.
    /// </summary>
    public const string WIN_METER = "SpinningWheelWinMeterAppears";
    public const string SPINNING_WHEEL_ITEM_DISPLAY_APPEARS = "SpinningWheelItemDisplayAppears";
    public const string SPINNING_WHEEL_CHIPS_APPEAR = "SpinningWheelChipsAppear";
    public const string SPINNING_WHEEL_SHOW_JACKPOT = "SpinningWheelShowJackpot";
    /// <summary>
    /// This is a different sound from those whose values begin with SpinningWheel, and it needs its
    /// own recipe.
    /// </summary>
    public const string SPIN_WHEEL = "SpinWheel";
    public const string RING_POINTS_INCREASE = "RingPointsIncrease";
    public const string WIN_RING = "WinRing";
    public const string RING_COUNT_UP = "RingCountUp";
    public const string CLAIMING_CHALLENGE = "ClaimingChallenge";
    public const string MANSION_HUNT_POINTS_FLY = "MansionHuntPointsFly";
}
