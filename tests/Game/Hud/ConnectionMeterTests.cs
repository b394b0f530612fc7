using Quillfern.Engine;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Hud;
using Quillfern.GameBase.Net;
using Quillfern.GameBase.Tables;

namespace Quillfern.Game.Tests.Hud;

public sealed class ConnectionMeterTests : StageTest
{
    private readonly Line m_Line = new();
    private readonly ConnectionMeterHUD m_Meter;

    public ConnectionMeterTests() => Stage.Root.Add(m_Meter = new ConnectionMeterHUD(m_Line));

    private string Shown => m_Meter.Find<Image>().Single() is { Active: true, Picture: { } picture } ? picture.Name["icons/signal_".Length..] : "";

    [Theory]
    [InlineData(0, "")]
    [InlineData(0.125f, "good")]
    [InlineData(0.5f, "fair")]
    [InlineData(0.51f, "bad")]
    [InlineData(0.76f, "none")]
    public void The_meter_shows_how_slow_the_connection_is(float lag, string signal)
    {
        m_Meter.OnSfsResponseTimeReport(lag);
        Assert.Equal(signal, Shown);
    }

    [Fact]
    public void A_line_that_is_back_shows_for_a_moment_unless_it_is_lost_again()
    {
        m_Meter.OnSfsResponseTimeReport(0.4f);
        m_Meter.OnSfsResponseTimeReport(0);
        Assert.Equal("good", Shown);
        Wait(0.6f);
        Assert.Equal("", Shown);

        m_Line.Report(NetStatus.Offline);
        m_Meter.OnSfsResponseTimeReport(0);
        Wait(1);
        Assert.Equal("none", Shown);
        m_Line.Report(NetStatus.NetVerified);
        Assert.Equal("", Shown);
    }

    [Fact]
    public void A_table_that_opens_while_the_server_is_out_of_reach_shows_that_at_once()
    {
        m_Meter.Active = false;
        m_Line.Report(NetStatus.Offline);
        m_Meter.Active = true;
        Assert.Equal("none", Shown);
    }

    [Fact]
    public void Another_table_starts_without_the_delays_of_the_last_one()
    {
        var (slow, other) = ((BaseGame)ShowExhibit("Table"), (BaseGame)ShowExhibit("Table with two pots"));
        GamesControllerEvents.OnGameActivated.Raise(slow);
        slow.Table.Events.OnSfResponseTimeReport.Raise(0.8f);
        Assert.Equal("none", Shown);
        GamesControllerEvents.OnGameActivated.Raise(other);
        Assert.Equal("", Shown);
    }

    private sealed class Line : IReachability
    {
        public NetStatus Status { get; private set; } = NetStatus.NetVerified;
        public Event<NetStatus> StatusChanged { get; } = new();
        public void Verify() { }

        public void Report(NetStatus status)
        {
            Status = status;
            StatusChanged.Raise(status);
        }
    }
}
