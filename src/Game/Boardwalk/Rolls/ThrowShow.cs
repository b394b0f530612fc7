using System.Collections;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Boardwalk.Deluxe;
using Quillfern.Game.Boardwalk.Street;
using Quillfern.Game.Boardwalk.View;
using Quillfern.Game.Leagues;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hints;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Boardwalk;

namespace Quillfern.Game.Boardwalk.Rolls;

/// <summary>
/// Shows what the server has rolled, roll by roll: the dice, the walk, and what happens on the tiles. The player already has all wins, but
/// the counters show a win only after its animation, or at the latest when the show ends for any reason. A press anywhere speeds up the
/// current roll, unless the dice roll automatically.
/// </summary>
internal sealed class ThrowShow : Node
{
    private const float DICE_SECONDS = 4.33f, DELUXE_DICE_SECONDS = 2.6f, BAND_AFTER = 1.3f;
    private const float REWARD_SECONDS = 2.33f, READ_SECONDS = 0.8f, BONUS_SECONDS = 0.5f, COUNTED_SECONDS = 1.08f;
    private const float LONG_HOP_SECONDS = 0.5f, LONG_HOP = 2, HOP_SECONDS = 0.3f, HOP = 0.55f;
    private const float YIELD = 0.12f;

    /// <summary>How high the number of steps left hangs above the piece. With deluxe dice, the tile's factor is above it.</summary>
    private const float COUNTER = 2.8f, DELUXE_COUNTER = 2.35f;

    /// <summary>Seconds during which a press still belongs to the click that rolled the dice, and doesn't speed anything up.</summary>
    private const float SAME_CLICK = 0.4f;
    private const float HURRIED = 3;
    private const string CARD_WORDS = "BW_CARD_RECEIVE_CHIPS_";
    private const string CHANCE = "board/card_chance", TREASURE = "board/card_treasure";

    private readonly BoardView m_Street;
    private readonly IReadOnlyList<BoardwalkTileData> m_Tiles;
    private readonly IReadOnlyList<BoardwalkThrowDiceData> m_Rolls;
    private readonly DeluxeThrow? m_Deluxe;
    private RollBand? m_Band;
    private readonly Dictionary<BoardwalkThrowDiceActionData, Reward[]> m_Rewards;
    private readonly List<Reward> m_Unseen;
    private readonly Node m_OnStreet;
    private readonly ExtraRoll m_Extra;
    private int m_Place;
    private bool m_HasWon, m_IsHurried;

    /// <param name="onStreet">The layer above the street, which is enlarged together with the street.</param>
    public ThrowShow(BoardView street, IReadOnlyList<BoardwalkTileData> tiles, int from, IReadOnlyList<BoardwalkThrowDiceData> rolls, Node onStreet,
        DeluxeThrow? deluxe = null)
    {
        (Stretch, m_Street, m_Tiles, m_Place, m_Rolls, m_OnStreet, m_Deluxe) = (0, street, tiles, from, rolls, onStreet, deluxe);
        // Automatic rolls are fast already, and their "Stop" button has to stay within reach.
        if (Pace == 1) Add(new Blocker(0, () => m_IsHurried = true));
        Add(m_Extra = new ExtraRoll(Dice));
        m_Rewards = rolls.SelectMany(static roll => roll.Actions, static (roll, action) => (Roll: roll, Action: action))
            .ToDictionary(static pair => pair.Action, pair =>
        {
            var factor = deluxe?.FactorOf(pair.Roll, pair.Action) ?? 1;
            return pair.Action.Action == ThrowDiceAction.JackpotRoll
                ? []
                : pair.Action.Prizes.Select(prize => Reward.Of(prize.Times(factor), default)).ToArray();
        });
        m_Unseen = [.. m_Rewards.Where(static won => won.Key.Action == ThrowDiceAction.FirstRoll).SelectMany(static won => won.Value)];
    }

    /// <summary>Whether the player has sped up the latest roll.</summary>
    public bool IsHurried => m_IsHurried;

    /// <summary>Whether these rolls include the gift for the player's very first roll.</summary>
    public bool HasGift => m_Rewards.Keys.Any(static action => action.Action == ThrowDiceAction.FirstRoll);

    /// <summary>What hasn't been shown yet of the gift for the player's very first roll.</summary>
    public IEnumerable<Reward> Unseen => m_Unseen.Select(static reward => reward with { Title = Text.Key("BW_FIRST_ROLL") });

    public IEnumerator Play()
    {
        PrepareCards();
        foreach (var (i, roll) in m_Rolls.Index())
        {
            if (m_Deluxe is null) SoundManager.Instance.PlaySound(SoundNames.ROLL_DICE_INTRO);
            yield return Wait(m_Street.GoTo(m_Place));
            if (i > 0) AnnounceExtraRoll(isForDouble: roll.UsedDoubleRoll);
            yield return ShowDice(roll);
            yield return Walk(roll.RollAmount);
            m_Band?.GiveWay();
            // With deluxe dice, the payment for passing the start comes last, after what the tile pays.
            foreach (var action in roll.Actions.OrderBy(action => m_Deluxe is not null && IsPassing(action))) yield return Play(action);
            if (m_Place == roll.TileIndex) continue;
            Log.Error($"The piece has walked to {m_Place}, but the server says {roll.TileIndex}.");
            m_Place = Math.Clamp(roll.TileIndex, 0, m_Tiles.Count - 1);
            m_Street.TokenPlace = m_Place;
        }
        yield return BoardwalkPopup.UntilInSight();
    }

    /// <summary>Loads both sides of the cards early, so that no card turns over before its drawing is there.</summary>
    private void PrepareCards()
    {
        var edition = m_Street.LookOf(m_Place).Edition;
        string[] fronts = [edition.PictureOf(CHANCE), edition.PictureOf(TREASURE)];
        _ = Stage.Current.Host.Prepare([.. fronts, .. fronts.Select(static front => front + TileCard.BACK)]);
    }

    /// <summary>Unlocks the board, even if the player has left in the middle of the roll.</summary>
    protected override void OnDisable()
    {
        if (BoardwalkManager.HasInstance) BoardwalkManager.Instance.EndRoll();
    }

    protected override void OnDestroy()
    {
        foreach (var reward in m_Rewards.Values.SelectMany(static rewards => rewards)) reward.Held?.Dispose();
        m_OnStreet.Clear();
    }

    /// <summary>Says that the player rolls again, and names the tile if a tile has earned the roll.</summary>
    private void AnnounceExtraRoll(bool isForDouble)
    {
        var band = new RollBand(isForDouble ? Text.Key("DOUBLE_ROLLS_AGAIN") : Text.Key("TILE_ROLLS_AGAIN", ("NAME", m_Street.LookOf(m_Place).Name)));
        Add(band);
        band.Play();
    }

    private IEnumerator ShowDice(BoardwalkThrowDiceData roll)
    {
        m_Deluxe?.Board.Show(false);
        SoundManager.Instance.PlaySound(m_Deluxe is null ? SoundNames.ROLL_DICE : SoundNames.PAID_ROLL_DICE_THROW);
        if (roll.UsedDoubleRoll) m_Extra.Use();
        var dice = new DiceThrow(roll.RollResult, Dice, Stage.Current.Screen.Canvas.X / m_OnStreet.WorldScale);
        m_OnStreet.Add(dice);
        yield return new Seconds(SAME_CLICK);
        m_IsHurried = false;
        yield return new Seconds(BAND_AFTER - SAME_CLICK);
        SoundResult(roll.RollResult.Sum());
        // The numbers of deluxe dice appear beside the roll button, so that the band only has to announce doubles.
        if (m_Deluxe is null || roll.CanCountDoubleRoll)
        {
            m_Band = new RollBand(roll.RollResult, Dice, roll.CanCountDoubleRoll);
            Add(m_Band);
            m_Band.Play();
        }
        if (roll.CanCountDoubleRoll) m_Extra.Earn();
        yield return new WaitForSecondsOrUntil(((m_Deluxe is null ? DICE_SECONDS : DELUXE_DICE_SECONDS) - BAND_AFTER) / Pace, () => m_IsHurried);
        dice.TweenAlpha(0, 0.2f, Ease.Linear).OnComplete(dice.Destroy);
        m_Deluxe?.Rolled(roll.RollResult);
    }

    private void SoundResult(int sum)
    {
        SoundManager.Instance.PlaySound(m_Deluxe is null ? SoundNames.ROLL_DICE_RESULT
            : sum < 7 ? SoundNames.PAID_ROLL_DICE_ROLLED_BELOW_SIX
            : SoundNames.PAID_ROLL_DICE_ROLLED_ABOVE_SIX);
        if (m_Deluxe is not null && sum > 11) SoundManager.Instance.PlaySound(SoundNames.PAID_ROLL_CLAPPING, oneShot: true);
    }

    private IEnumerator Walk(int steps)
    {
        var number = new Label("", TextLook.Light, 46) { Y = 1 };
        var counter = new Node { Content = { new Image("ui/level_mark", 92), number } };
        m_OnStreet.Add(counter);
        for (var left = steps; left > 0; left--)
        {
            number.Text = $"{left}";
            if (left == 1 && steps > 1) SoundManager.Instance.PlaySound(SoundNames.LAND_TOKEN_LAST_TILE, oneShot: true);
            yield return Hop(left == steps || left == 1, left == 1, counter);
        }
        counter.TweenScale(0, 0.15f, Ease.InBack).OnComplete(counter.Destroy);
    }

    private IEnumerator Hop(bool isLong, bool isLast, Node counter)
    {
        var (from, height) = (m_Place, isLong ? LONG_HOP : HOP);
        yield return Wait(Tween.Between(0f, 1f, (isLong ? LONG_HOP_SECONDS : HOP_SECONDS) / Pace, Move, Ease.Linear).Of(m_Street));
        m_Place = (from + 1) % m_Tiles.Count;
        m_Street.TokenPlace = m_Place;
        m_Street.Jump(m_Place);
        m_Street.GiveWay(m_Place, YIELD);
        if (m_Place == 0) m_Street.Factors?.ReachStart(isPassing: !isLast);
        var sound = isLast && HasCards ? SoundNames.LAND_TOKEN_CHANCE_TREASURE_CHEST_TILE
            : m_Deluxe is null ? SoundNames.WALK_TOKEN
            : SoundNames.PAID_ROLL_WALK_TOKEN;
        SoundManager.Instance.PlaySound(sound, oneShot: true);

        void Move(float part)
        {
            m_Street.TokenPlace = m_Street.Centre = from + part;
            m_Street.Hop = 4 * height * part * (1 - part);
            counter.Position = m_Street.Seen(from + part, 0, -0.42f, (m_Deluxe is null ? COUNTER : DELUXE_COUNTER) + m_Street.Hop);
        }
    }

    private float Pace => (m_Deluxe?.Pace ?? 1) * (m_IsHurried ? HURRIED : 1);
    private string Dice => m_Deluxe?.Dice ?? Die.FREE;
    private BoardwalkTileData Here => m_Tiles[m_Place];
    private bool HasCards => Here.Type is BoardwalkTileType.Chance or BoardwalkTileType.TreasureChest;

    private IEnumerator Play(BoardwalkThrowDiceActionData action)
    {
        Log.Debug($"Roll Dice Action: {action.Action}");
        yield return BoardwalkPopup.UntilInSight();
        var isPassing = IsPassing(action);
        if (HasCards && !isPassing && action.Action is ThrowDiceAction.ReceiveChips or ThrowDiceAction.Move) yield return ShowCard(action);
        // Mr Halvestra says what the first gift is for before the player gets it.
        if (action.Action == ThrowDiceAction.FirstRoll && TipManager.Instance.ShowTip(TipId.BoardwalkFirstRoll))
            yield return new Until(static () => !PopupManager.Instance.IsPopupOpen<TipPopup>());
        if (action.Action == ThrowDiceAction.Move) yield return Walk((int)action.Value);
        else if (m_Deluxe is { } deluxe) foreach (var reward in m_Rewards[action]) yield return ShowWin(deluxe, reward, action);
        else foreach (var reward in m_Rewards[action])
        {
            var title = isPassing ? PassedStart : TitleOf(action);
            var bonus = BonusOf(reward);
            PopupManager.Instance.Show(reward with
            {
                Title = title,
                Note = LeaguePerks.Describe("LEAGUE_RAISES_REWARD", reward.Amount - bonus, reward.Amount, TileLook.Bonus),
                Bonus = bonus,
                IsAtTable = true,
                Under = BoardProgress.Foot,
            });
            m_Unseen.Remove(reward);
            yield return new Seconds(READ_SECONDS);
            yield return new WaitForSecondsOrUntil(REWARD_SECONDS - READ_SECONDS + (bonus > 0 ? BONUS_SECONDS : 0), () => m_IsHurried);
            if (m_IsHurried && PopupManager.Instance.Top is RewardPopup banner) banner.Hide();
        }
    }

    /// <summary>Returns how many of the reward's chips come from the player's league rank.</summary>
    private static long BonusOf(Reward reward) => reward.Type == RewardType.Chips && TileLook.Bonus > 0
        ? reward.Amount - (long)MathF.Round(reward.Amount / LeaguePerks.Instance.OwnFactor(LeagueOverrideType.BoardwalkBonus), MidpointRounding.ToEven)
        : 0;

    private Text PassedStart => Text.Key("BW_PASSED_X", ("NAME", m_Street.LookOf(0).Name));

    private Text TitleOf(BoardwalkThrowDiceActionData action) => action.Action switch
    {
        ThrowDiceAction.FirstRoll => Text.Key("BW_FIRST_ROLL"),
        ThrowDiceAction.ReceiveItem => Text.Key("RECEIVED"),
        ThrowDiceAction.ReceiveHalvestraMoney when action.Description.Length > 0 => m_Street.LookOf(m_Place).Edition.NameOf(action.Description),
        _ when Here.Type == BoardwalkTileType.Chance => Text.Key("BW_CHANCE_CARD_REWARD"),
        _ when Here.Type == BoardwalkTileType.TreasureChest => Text.Key("BW_TREASURE_CHEST_CARD_REWARD"),
        _ => m_Street.LookOf(m_Place).Name,
    };

    private IEnumerator ShowCard(BoardwalkThrowDiceActionData action)
    {
        var (isMove, edition) = (action.Action == ThrowDiceAction.Move, m_Street.LookOf(m_Place).Edition);
        var card = new TileCard(
            edition.PictureOf(Here.Type == BoardwalkTileType.Chance ? CHANCE : TREASURE),
            m_Street.LookOf(m_Place).Name,
            PaidOnWay(action) is { } chips
                ? Text.Key("BW_CARD_PASSES", ("NAME", m_Street.LookOf(0).Name), ("CHIPS", Amounts.Written(chips)))
                : edition.NameOf(isMove ? "BW_CARD_MOVE_TILE_1" : CARD_WORDS + Random.Shared.Next(1, 6)),
            isMove ? Coloured(m_Street.LookOf((m_Place + (int)action.Value) % m_Tiles.Count)) : $"+{Amounts.Written(action.Value)}",
            ToLocal(m_Street.ToWorld(m_Street.Seen(m_Place, 0, 0))),
            isByNight: m_Deluxe is not null)
        { Stays = m_Deluxe?.CardStays };
        Add(card);
        yield return card.Play();
    }

    /// <summary>Returns the name of a tile. That of a street is written in the street's colour.</summary>
    private static Text Coloured(TileLook look)
    {
        // The text has a dark outline, on which the darkest of these colours couldn't be read.
        var colour = Colour.Mix(look.Colour, Colour.White, 0.4f);
        return look.IsStreet ? Text.MarkedBy(() => $"<color=#{colour.R:X2}{colour.G:X2}{colour.B:X2}>{Text.Escape(look.Name.Value)}</color>") : look.Name;
    }

    /// <summary>Returns the chips for passing the start if a card's action is a move that leads past it. Null for all other cards.</summary>
    private long? PaidOnWay(BoardwalkThrowDiceActionData card)
    {
        var next = m_Rolls.Single(roll => roll.Actions.Contains(card)).Actions.SkipWhile(action => action != card).ElementAtOrDefault(1);
        return next is not null && IsPassing(next) ? m_Rewards[next][0].Amount : null;
    }

    private static bool IsPassing(BoardwalkThrowDiceActionData action) => action.Description == BoardwalkThrowDiceActionData.PASSED_GO;

    private IEnumerator ShowWin(DeluxeThrow deluxe, Reward reward, BoardwalkThrowDiceActionData action)
    {
        var isPassing = IsPassing(action);
        m_Street.Factors?.Pay(isPassing ? 0 : m_Place);
        // A tile that pays needs no title, since the piece stands on it.
        if (isPassing) reward = reward with { Title = PassedStart };
        var win = new DeluxeWin(reward, action.Value, BigWinEffect.SizeOf(reward.Amount, deluxe.Jackpot), deluxe.Pace, !m_HasWon);
        m_HasWon = true;
        deluxe.Board.Show(false);
        yield return new Until(() => deluxe.Board.IsAway);
        Add(win);
        yield return win.Play();
        m_Street.Factors?.Rest();
        deluxe.Board.Count(reward.Amount);
        yield return new Seconds(COUNTED_SECONDS / Pace);
    }

    private static Until Wait(Tween tween) => new(() => tween.IsOver);
}
