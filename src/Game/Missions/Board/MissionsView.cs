using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Core.Sounds;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Missions;
using Quillfern.Protocol.Purse;

namespace Quillfern.Game.Missions;

/// <summary>A page of the notice board: the notes of a list and everything around them. It updates itself when the list changes.</summary>
internal abstract class MissionsView(MissionController controller, MissionListView list) : Node
{
    /// <summary>How many pieces fly for each reward.</summary>
    private const int PIECES = 3;
    private const float PIECE = 52;

    private readonly ItemInfo m_Info = new(leansLeft: true);

    protected MissionController Controller => controller;
    protected MissionListView List => list;

    /// <summary>Explains this page in the help balloon.</summary>
    public virtual void Explain(InfoBalloon help) => help.Show(Text.Key("MISSIONS"), Words("MISSIONS_HELP"));

    protected static Label Words(string text) => new(Text.Key(text), TextLook.Read, 26) { Size = new Vector2(560, 0), Wraps = true, LineHeight = 1.35f };

    /// <summary>Builds the parts around the notes. Called whenever the notes have been made for a list that has just been fetched.</summary>
    protected abstract void Fill();

    /// <summary>Shows the current points and chests. Points that have been added since the last call are animated.</summary>
    protected abstract void Refresh();

    /// <summary>
    /// Returns the node to which a kind of reward flies, or null if such rewards don't fly. Experience and club points fly to the player's
    /// portrait if that is in sight.
    /// </summary>
    protected virtual Node? TargetOf(string reward) =>
        reward is Prize.EXPERIENCE or MissionRewards.CLUB_POINTS ? Stage.Current.Root.Find<ProfileHUDButton>().FirstOrDefault() : null;

    /// <summary>Called when a piece of a reward has arrived.</summary>
    /// <param name="isFirst">Whether this is the first piece of the reward.</param>
    protected virtual void Catch(string reward, bool isFirst) { }

    protected override void OnStart()
    {
        // The notes of a list that has been fetched again are on the board already.
        var isNew = List.Notes.Count == 0;
        List.Fill();
        Fill();
        if (isNew) List.HangUp();
        Add(m_Info);
    }

    protected override void OnEnable()
    {
        Hear(MissionEvents.OnMissionsRefreshed, ShowList);
        Hear(MissionEvents.OnMissionProgressUpdated, Advance);
        Hear(MissionEvents.OnMissionClaimed, Pay);
        HearAny(MissionEvents.OnAchievementLevelClaimed, Refresh);
    }

    /// <summary>Shows what is in a chest that the player hasn't reached yet.</summary>
    protected void ShowContent(LevelChest chest, ItemData item)
    {
        m_Info.Position = ToLocal(chest.ToWorld(chest.Box.Centre));
        m_Info.Show(item);
    }

    private void ShowList(MissionController refreshed)
    {
        if (refreshed != controller) return;
        List.Fill();
        Fill();
    }

    private void Advance(Mission mission, long before)
    {
        if (List.Find(mission) is not { } note) return;
        note.Advance(before);
        List.ReOrderList();
        Refresh();
    }

    private void Pay(Mission mission, IReadOnlyList<Prize> rewards)
    {
        if (List.Find(mission) is { } note)
        {
            foreach (var icon in note.RewardIcons) Fly(icon);
            if (rewards.FirstOrDefault(static reward => reward.Type == Prize.BOARD_MONEY) is { } money
                && note.RewardIcons.FirstOrDefault(static icon => icon.Name == Prize.BOARD_MONEY) is { } start)
                (Reward.Of(money, default) with { From = start.WorldPosition }).Fly();
        }
        List.TickOff();
        Refresh();
    }

    protected virtual string? SoundOfFlight(string reward) => null;

    private void Fly(Node icon)
    {
        if (TargetOf(icon.Name) is not { } target) return;
        if (SoundOfFlight(icon.Name) is { } sound) SoundManager.Instance.PlaySound(sound);
        var picture = MissionRewards.IsPoints(icon.Name) ? controller.PointsIcon : MissionLook.IconOf(new(icon.Name, 1));
        var isFirst = true;
        FlyingReward.Throw(this, picture, PIECE, ToLocal(icon.WorldPosition), ToLocal(target.WorldPosition), PIECES, _ =>
        {
            Catch(icon.Name, isFirst);
            isFirst = false;
        });
    }
}
