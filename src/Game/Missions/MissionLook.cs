using Quillfern.Engine.Ui;
using Quillfern.Game.Hud.Places;
using Quillfern.Game.Leagues;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.SideGames;
using Quillfern.Game.Tables;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

/// <summary>How missions and what they bring are shown.</summary>
internal static class MissionLook
{
    private const long SHORTENS_FROM = 1000;

    extension(Mission mission)
    {
        public Text TitleText => Text.Key(mission.Title, ("AMOUNT", Amounts.FormatNumber(mission.Target, SHORTENS_FROM)));
        public Text DescriptionText => mission.Keyword == MissionKeywords.DAILY_LOGIN && LeagueWords(mission) is { IsEmpty: false } words
            ? words : Text.Key(mission.Description, ("AMOUNT", Amounts.FormatNumber(mission.Target, SHORTENS_FROM)));

        public string Icon => mission.Keyword switch
        {
            MissionKeywords.DAILY_LOGIN => "icons/door",
            MissionKeywords.LOGIN_DAYS => "icons/calendar",
            MissionKeywords.SEE_FLOPS => "icons/hand_ranking",
            MissionKeywords.WIN_HANDS => "icons/trophy",
            MissionKeywords.WIN_BIG_BLINDS => "icons/chips",
            MissionKeywords.WIN_TWO_PAIRS or MissionKeywords.WIN_FULL_HOUSE => "icons/crown",
            MissionKeywords.PLAY_BLACKJACK or MissionKeywords.WIN_BLACKJACK or MissionKeywords.GET_BLACKJACK => "icons/blackjack",
            MissionKeywords.SAY_HELLO => "icons/chat",
            MissionKeywords.ROLL_DICE => "dice/paper_5",
            MissionKeywords.UPGRADE_STREETS => "board/house_red",
            MissionKeywords.PLAY_LUCKY_DICE or MissionKeywords.WIN_LUCKY_DICE => "dice/cup",
            MissionKeywords.PLAY_TOWER or MissionKeywords.CLIMB_TOWER => "tower/card_lit",
            MissionKeywords.WIN_CHIPS_BOARD or MissionKeywords.WIN_CHIPS_LUCKY_DICE or MissionKeywords.WIN_CHIPS_TOWER => "icons/chips",
            _ => "icons/missions",
        };
    }

    extension(Mission mission)
    {
        /// <summary>Seconds in which dice and cards are still being looked at: what they have brought isn't told before.</summary>
        public float ToldAfter => mission.Keyword switch
        {
            MissionKeywords.PLAY_LUCKY_DICE or MissionKeywords.WIN_LUCKY_DICE or MissionKeywords.WIN_CHIPS_LUCKY_DICE => 2.5f,
            MissionKeywords.PLAY_TOWER or MissionKeywords.CLIMB_TOWER or MissionKeywords.WIN_CHIPS_TOWER => 1,
            _ => 0,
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

    /// <summary>Who stands higher on the ladder gets more for coming.</summary>
    private static Text LeagueWords(Mission mission) => LeaguePerks.Tell("MISSION_LOGIN_LEAGUE",
        mission.Rewards.Where(static reward => reward.Type == MissionRewards.ACTIVITY_POINTS).Sum(static reward => reward.Value) - LeaguePerks.Instance.DailyLoginPoints);

    public static string IconOf(Prize reward) => reward.Type switch
    {
        Prize.EXPERIENCE => "icons/star",
        _ => RewardType.Of(reward).Icon,
    };

    /// <summary>Leads to the game in which missions advance. Who sits there stays.</summary>
    /// <param name="way">Its name, as the server calls it.</param>
    public static void Play(string way)
    {
        PopupManager.Instance.Hide<MissionCollectionPopup>();
        var saloon = MissionGroupType.All.FirstOrDefault(game => game.Way == way)?.Saloon;
        if (saloon is not null && GamesController.Instance.Active is { } table && table.Tournament.Type == Tournament.Convert(saloon)) return;
        if (Ways.To(way) is { } go) go();
        // One that is still locked tells from which level on it can be played.
        else if (SideGame.All.Values.FirstOrDefault(game => game.Way == way && game.IsAvailable()) is { } locked) locked.Open();
        else PopupManager.Instance.Tell(Text.Key("NOT_FOUND"), Text.Key("TOURNAMENT_NOT_FOUND"));
    }
}
