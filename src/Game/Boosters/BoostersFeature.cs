using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase;
using Quillfern.GameBase.Core.Player;
using Quillfern.GameBase.Tables.View;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Boosters;

/// <summary>Boosters, which double the player's experience, league points or club points for half an hour.</summary>
public sealed class BoostersFeature : Feature
{
    private const int WORTH_A_REMINDER = 600, SOON = 30;

    public override void Begin()
    {
        _ = BoostersManager.Instance;
        ItemAction.Uses[ItemTags.XP_BOOSTER] = new(Text.Key("USE"), static booster => BoostersManager.Instance.Use(booster, Text.Key("XP_BOOSTER_RUNS")))
        { WhyNot = static () => LevelManager.Instance.IsHighest(UserManager.Instance.Information.Level) ? Text.Key("XP_BOOSTER_AT_TOP_LEVEL") : (Text?)null };
    }

    public override IEnumerable<Node> OnPortrait => [new PortraitBooster(new Vector2(112, -94))];

    public override void AddTo(PokerPlayerView seat, TableView table)
    {
        if (seat is not PokerUserView own) return;
        own.Clocks.Add(BoosterClock.OfExperience(), BoosterClock.OfLeague(), BoosterClock.OfClub());
        // Under the leaf, so that the level stays readable.
        own.LevelMark.Insert(0, new BoosterGlow());
        own.Experience.IsBoosted = static () => BoostersManager.Instance.ExperienceMultiplierActive;
    }

    public override IEnumerable<(NotificationType Type, double Seconds)> ToComeBackFor
    {
        get
        {
            var boosters = BoostersManager.Instance;
            if (boosters.ExperienceMultiplierTimeLeft > WORTH_A_REMINDER) yield return (NotificationType.XpDoublerTimeLeft, SOON);
            if (boosters.CommunityMultiplierTimeLeft > WORTH_A_REMINDER) yield return (NotificationType.CommunityDoublerTimeLeft, SOON);
            if (boosters.LeagueMultiplierTimeLeft > WORTH_A_REMINDER) yield return (NotificationType.LeagueDoublerTimeLeft, SOON);
        }
    }
}
