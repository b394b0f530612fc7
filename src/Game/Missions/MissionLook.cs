using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.Game.Leagues;
using Quillfern.GameBase.Hud.Places;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

/// <summary>Texts, icons and destinations of missions and their rewards.</summary>
internal static class MissionLook
{
    private const long SHORTENS_FROM = 1000;

    extension(Mission mission)
    {
        public Text TitleText => Text.Key(mission.Title, ("AMOUNT", Amounts.FormatNumber(mission.Target, SHORTENS_FROM)));
        // Rewards follow the rank even after they have been claimed, so a claimed mission can't say what the player got.
        public Text DescriptionText => mission is { Keyword: MissionKeywords.DAILY_LOGIN, IsClaimed: false } && LeagueWords(mission) is { IsEmpty: false } words
            ? words : Text.Key(mission.Description, ("AMOUNT", Amounts.FormatNumber(mission.Target, SHORTENS_FROM)));

        public string Icon => mission.IsAdvert ? "icons/screen" : mission.Keyword switch
        {
            MissionKeywords.DAILY_LOGIN => "icons/door",
            MissionKeywords.LOGIN_DAYS => "icons/calendar",
            MissionKeywords.SEE_FLOPS => "icons/hand_ranking",
            MissionKeywords.WIN_HANDS or MissionKeywords.PLAY_CUPS or MissionKeywords.WIN_CUPS => "icons/trophy",
            MissionKeywords.WIN_BIG_BLINDS => "icons/chips",
            MissionKeywords.WIN_TWO_PAIRS or MissionKeywords.WIN_STRAIGHT or MissionKeywords.WIN_FLUSH or MissionKeywords.WIN_FULL_HOUSE =>
                "icons/crown",
            MissionKeywords.PLAY_BLACKJACK or MissionKeywords.WIN_BLACKJACK or MissionKeywords.GET_BLACKJACK => "icons/blackjack",
            MissionKeywords.SAY_HELLO => "icons/chat",
            MissionKeywords.ROLL_DICE => "dice/paper_5",
            MissionKeywords.UPGRADE_STREETS => "board/house_red",
            MissionKeywords.PLAY_LUCKY_DICE or MissionKeywords.WIN_LUCKY_DICE => "dice/cup",
            MissionKeywords.PLAY_TOWER or MissionKeywords.CLIMB_TOWER => "tower/card_lit",
            MissionKeywords.WIN_CHIPS_BOARD or MissionKeywords.WIN_CHIPS_LUCKY_DICE or MissionKeywords.WIN_CHIPS_TOWER
                or MissionKeywords.WIN_CHIPS_TOWER_AT => "icons/chips",
            _ => "icons/missions",
        };
    }

    extension(MissionGroupType game)
    {
        public string Picture => game == MissionGroupType.SitNGo ? "lobby/feature_sitngo"
            : game == MissionGroupType.SpinAndPlay ? "lobby/feature_spin"
            : game == MissionGroupType.Blackjack ? "lobby/blackjack_plum"
            : game == MissionGroupType.LuckyDice ? "dice/cup"
            : game == MissionGroupType.Boardwalk ? "board/button_harbour"
            : game == MissionGroupType.Tower ? "tower/card_lit"
            : "lobby/pile_3";
    }

    /// <summary>Returns a text about the extra points that the player's league rank adds to the daily log-in. Empty if there are none.</summary>
    private static Text LeagueWords(Mission mission) => !LeaguePerks.Instance.AreKnown ? default : LeaguePerks.Describe("MISSION_LOGIN_LEAGUE",
        LeaguePerks.Instance.DailyLoginPoints,
        mission.Rewards.Where(static reward => reward.Type == MissionRewards.ACTIVITY_POINTS).Sum(static reward => reward.Value),
        isOnPaper: true);

    extension(AchievementLevelData level)
    {
        /// <summary>
        /// The chest of a level. If the level's rewards aren't one chest, this is a chest that contains them. Null if this version of the game
        /// doesn't know the chest.
        /// </summary>
        public ItemData? Chest => level.Rewards is [{ Type: Prize.ITEM } only] && ItemManager.Instance.GetItemData(only.Value) is var item
            && item is null or { Type: ItemTypes.CHEST } ? item : Pack(level);
    }

    /// <summary>Returns the name of a chest's drawing.</summary>
    public static string DrawingOf(ItemData? chest, bool isOpen)
    {
        var closed = chest?.Drawing ?? "icons/gift";
        return isOpen && Stage.Current.Host.Pictures.Has(closed + "_open") ? closed + "_open" : closed;
    }

    private static ItemData Pack(AchievementLevelData level)
    {
        var look = Stage.Current.Host.Pictures.Has("items/chest_" + level.AnimatedAssetIdentifier) ? level.AnimatedAssetIdentifier : "classic";
        return new()
        {
            Type = ItemTypes.CHEST,
            LanguageKeyName = "CHEST_" + look.ToUpperInvariant(),
            ImageUrl = "art/items/chest_" + look,
            AnimatedAssetIdentifier = look,
            TitleTopGradient = level.TitleTopGradient,
            ChestRewards = level.Rewards,
            TagNames = TagManager.Instance.NamesOf(level.Tags),
        };
    }

    public static string IconOf(Prize reward) => reward.Type switch
    {
        Prize.EXPERIENCE => "icons/star",
        MissionRewards.CLUB_POINTS => "icons/club",
        _ => RewardType.Of(reward).Icon,
    };

    /// <summary>Returns a reward's place on a note. Special rewards come before points and experience, and chips before them all.</summary>
    public static int OrderOf(Prize reward) => reward.Type switch
    {
        Prize.CHIPS => -1,
        Prize.BOARD_MONEY => 1,
        MissionRewards.ACTIVITY_POINTS => 2,
        Prize.EXPERIENCE => 3,
        _ => 0,
    };

    extension(MissionController list)
    {
        /// <summary>
        /// Returns the destination that leads to the list's game. If only some tables count for the mission, the destination is one of
        /// those tables.
        /// </summary>
        public Destination WayTo(Mission mission)
        {
            if (list.Game is not { } game) return m_Nowhere;
            if (mission.TemplateIds.Count == 0) return Destinations.To(game.Destination) ?? m_Nowhere;
            Tournament[] tables = [.. mission.Tables.Where(table => table.Type == Tournament.Convert(game.Saloon))];
            // The button of a mania about cups leads to the cheapest table, which is the last one in the server's order. If all are closed, the
            // player can look at one that has been announced.
            if (list is ManiaMissionController && game == MissionGroupType.SitNGo)
                tables =
                [
                    .. (tables.Length > 0 ? tables : mission.AnnouncedTables)
                        .OrderBy(table => mission.TemplateIds.ToList().IndexOf(table.Template.WorldTemplateId)).TakeLast(1),
                ];
            return Destinations.To(game.Destination, tables) ?? m_Nowhere;
        }
    }

    private static readonly Destination m_Nowhere = new(static () => { }, Text.Key("NOT_FOUND"));
}
