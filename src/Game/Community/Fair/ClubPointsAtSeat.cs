using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Tables;
using Quillfern.GameBase.Tables.View;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>
/// Shows at the player's seat how many points a hand has brought their club. Crests fly from there to the club's button.
/// </summary>
internal static class ClubPointsAtSeat
{
    private const int CRESTS = 3;
    private const float CREST_GROWTH = 0.33f;

    /// <summary>Seconds by which the crests follow the stars for experience, which burst to the same points around the seat.</summary>
    private const float AFTER_STARS = 0.4f;

    /// <summary>Seconds after which more crests follow and the number grows if a booster multiplies the points.</summary>
    private const float BOOSTED_AFTER = 0.6f;

    /// <summary>Shows the points on the left of the seat, below the experience, since the name of the hand is on the right.</summary>
    public static void Show(BaseGame game, CommunityChallengeProgress data)
    {
        if (game.View?.UserSeat is not { } seat) return;
        var multiplier = data.Multiplier;
        var gain = new RewardTextAnimation(Written(data.Progress), 26) { Name = "ClubPoints" };
        gain.Position = new(-108 - gain.WidthOfText / 2, -174);
        seat.Add(gain);
        gain.Animate(SeatGain.ARRIVAL, RewardTextAnimation.USUAL + (multiplier > 1 ? BOOSTED_AFTER : 0));
        if (multiplier > 1)
        {
            gain.Amount = Written(data.Progress / multiplier);
            gain.DelayedAction(() => gain.Amount = Written(data.Progress), SeatGain.ARRIVAL + BOOSTED_AFTER);
        }
        if (game != GamesController.Instance.Active) return;
        seat.DelayedAction(() =>
        {
            // Usually, the stars have just made the same sound.
            if (!SoundManager.Instance.IsPlaying(SoundNames.STARS_MOVE_UP)) game.View.PlaySound(SoundNames.STARS_MOVE_UP, oneShot: true);
            FlyCrests(seat);
        }, AFTER_STARS);
        if (multiplier > 1) seat.DelayedAction(() => FlyCrests(seat), AFTER_STARS + BOOSTED_AFTER);

        // Between the seat and the merchant's cart, there is no room for words.
        static Text Written(int points) => Text.Marked($"+{Amounts.Written(points)} <sprite=\"cp_icon_v2\" index=0>");
    }

    private static void FlyCrests(Node seat)
    {
        if (Stage.Current.Root.Find("ClubButton") is not { IsActiveInTree: true } club) return;
        var end = seat.ToLocal(club.WorldPosition);
        SeatGain.Fly(seat, CRESTS, MakeCrest, end, Land, new Vector2(end.X / 2, 120));

        static Image MakeCrest()
        {
            var crest = new Image("icons/club", 40) { Layer = UiLayers.Hud, Scale = Vector2.Zero };
            crest.TweenScale(1, CREST_GROWTH, Ease.OutSine);
            return crest;
        }

        void Land()
        {
            if (!club.IsDestroyed) club.AnimateParticleReachedEnd();
        }
    }
}
