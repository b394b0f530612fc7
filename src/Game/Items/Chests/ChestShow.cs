using System.Collections;
using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;

namespace Quillfern.Game.Items;

/// <summary>Shows how a chest falls, opens, and gives its rewards one by one. At the end all rewards are laid out.</summary>
internal sealed class ChestShow : OpeningShow
{
    private const float UNTIL_COUNT = 0.25f;
    private const float LID_RISES = 0.45f;
    private const float REWARD_STAYS = 3;
    private const float UNTIL_HINT = 3;
    private const int FIREWORKS = 3;

    private readonly OpenedChest m_Opened;
    private readonly ChestStage m_Stage;
    private readonly Label m_Left = new("", TextLook.Gold, 32);
    private readonly Node m_LeftPlate;
    private readonly Node m_Overview = new();
    private RewardCards? m_Cards;

    public ChestShow(OpenedChest opened, Action close) : base(close)
    {
        (m_Opened, m_Stage) = (opened, new ChestStage(opened.Chest));
        m_LeftPlate = new Frame("ui/label") { Size = new Vector2(196, 54), Y = -462, Scale = Vector2.Zero, Content = { m_Left } };
        Middle.Add(m_Stage, m_LeftPlate, m_Overview);
    }

    /// <summary>Returns where a reward lies, measured from the middle of the screen.</summary>
    public Vector2 PlaceOf(int reward) => m_Cards?.PlaceOf(reward) ?? Vector2.Zero;

    protected override IEnumerator Play()
    {
        _ = Stage.Current.Host.Prepare([.. m_Stage.Pictures, .. m_Opened.Rewards.Select(static reward => reward.Type.Picture)]);
        yield return Pause(0.2f);
        m_Stage.Fall();
        yield return Pause(UNTIL_COUNT);
        if (m_Opened.Rewards.Count > 0) ShowLeft(m_Opened.Rewards.Count, $"{m_Opened.Rewards.Count}");
        yield return Pause(0.833f - UNTIL_COUNT);
        m_Stage.Open();
        // Presses can't shorten this part, or the first reward would rise out of a closed chest.
        yield return new Seconds(LID_RISES);
        yield return Pause(0.733f - LID_RISES);
        m_Stage.MakeRoom();
        for (var i = 0; i < m_Opened.Rewards.Count; i++) yield return Reveal(i);
        yield return LayOut();
    }

    private IEnumerator Reveal(int number)
    {
        if (number > 0)
        {
            m_Stage.Throw();
            yield return new Seconds(0.07f);
        }
        var left = m_Opened.Rewards.Count - number - 1;
        ShowLeft(left, Text.Key("X_MORE", ("AMOUNT", $"{left}")));
        SoundManager.Instance.PlaySound(SoundNames.REWARD_REVEAL_ITEM, oneShot: true);
        var reward = new RisingReward(m_Opened.Rewards[number], m_Stage.Opening);
        m_Stage.Inside.Add(reward);
        reward.Rise();
        yield return Pause(0.75f);
        reward.Arrive();
        yield return Pause(REWARD_STAYS);
        reward.Leave();
    }

    private void ShowLeft(int left, Text words)
    {
        if (left == 0) m_LeftPlate.TweenScale(0, 0.2f, Ease.InBack);
        else
        {
            m_Left.Text = words;
            m_LeftPlate.TweenScale(1.2f, 0.15f, Ease.OutQuad);
            m_LeftPlate.TweenScale(1, 0.15f, Ease.InQuad).Delay(0.15f);
        }
    }

    private IEnumerator LayOut()
    {
        m_Stage.Close(isShown: RewardCards.HasOneRow(m_Opened.Rewards.Count));
        yield return new Seconds(0.27f);
        SoundManager.Instance.PlaySound(SoundNames.RECEIVED_CHEST_OVERVIEW);
        Node title = m_Opened.Chest.HasTag(ItemTags.MANSION_HUNT_CHEST)
            ? new Image("hunt/mansion") { Size = new Vector2(220), Y = 420 } : new Label(Text.Key("RECEIVED"), TextLook.Title, 76) { Y = 396 };
        title.Scale = Vector2.Zero;
        m_Cards = new RewardCards(m_Opened.Rewards) { Y = RewardCards.HasOneRow(m_Opened.Rewards.Count) ? 96 : 20 };
        m_Overview.Add(title);
        m_Overview.Add(m_Cards);
        m_Overview.Add(Celebration.Rain());
        title.TweenScale(1, 0.15f);
        if (!m_Opened.Chest.HasTag(ItemTags.CLASSIC_CHEST)) FireworkManager.Instance.Celebrate(FIREWORKS);
        yield return m_Cards.Appear();
        AddCross();
        yield return Rest();
        yield return new Seconds(UNTIL_HINT);
        var hint = new Label(Text.Key("TAP_TO_CONTINUE"), TextLook.Light, 30) { Anchor = Anchors.Bottom, Pivot = Anchors.Centre, Y = 44, Scale = Vector2.Zero };
        Add(hint);
        hint.TweenScale(1, 0.5f, Ease.InOutSine).OnComplete(() => hint.TweenScale(0.95f, 0.75f, Ease.InOutSine).Forever(Rounds.Yoyo));
    }
}
