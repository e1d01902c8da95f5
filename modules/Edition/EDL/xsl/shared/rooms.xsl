<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <xsl:variable name="shows-localization" select="/edition/showComponentLocalization = 'true'"/>

  <xsl:template name="general-observations">
    <xsl:for-each select="$visited/visitComments/visitComment[type = 'N']">
      <h3>Observation générale :</h3>
      <xsl:apply-templates select="comment" mode="paragraph"/>
    </xsl:for-each>
  </xsl:template>

  <xsl:template name="rooms">
    <xsl:param name="ending"/>
    <xsl:param name="rooms" select="$visited/visitRooms/visitRoom"/>
    <xsl:variable name="trades" select="$rooms/visitRoomBuildingTrades/visitRoomBuildingTrade"/>
    <xsl:variable name="lines" select="$trades | $trades/visitRoomComponents/visitRoomComponent"/>
    <div class="rooms">
      <xsl:call-template name="tables">
        <xsl:with-param name="of" select="$rooms"/>
        <xsl:with-param name="rows" select="$trades[count($rooms) = 1 and count($trades) &gt; 1 and count($lines) &gt; 12]"/>
        <xsl:with-param name="ending" select="$ending"/>
      </xsl:call-template>
    </div>
  </xsl:template>

  <xsl:template match="visitRoom" mode="table">
    <xsl:param name="rows" select="visitRoomBuildingTrades/visitRoomBuildingTrade"/>
    <div class="foothold">&#160;</div>
    <table class="observations">
      <thead>
        <tr class="room top">
          <td colspan="2"><xsl:apply-templates select="room" mode="name"/></td>
          <xsl:call-template name="findings"/>
        </tr>
        <tr>
          <th class="w20">Corps d'état</th>
          <th class="w20">Composant</th>
          <th class="state">Etat</th>
          <xsl:if test="$shows-localization">
            <th class="w15">Localisation</th>
          </xsl:if>
          <th>Observations</th>
        </tr>
      </thead>
      <tbody>
        <xsl:for-each select="$rows">
          <xsl:call-template name="trade-rows"/>
        </xsl:for-each>
      </tbody>
    </table>
  </xsl:template>

  <xsl:template name="trade-rows">
    <xsl:variable name="components" select="visitRoomComponents/visitRoomComponent"/>
    <tr>
      <td rowspan="{count($components) + 1}">
        <xsl:apply-templates select="buildingTrade" mode="main-trade"/>
      </td>
      <td/>
      <xsl:call-template name="findings"/>
    </tr>
    <xsl:for-each select="$components">
      <tr>
        <td><xsl:apply-templates select="component" mode="name"/></td>
        <xsl:call-template name="findings"/>
      </tr>
    </xsl:for-each>
  </xsl:template>

  <xsl:template match="*" mode="main-trade">
    <xsl:apply-templates select="buildingTradeParent/label | label[not(string(../buildingTradeParent))]"/>
  </xsl:template>

  <!-- The last cells of a room, a trade or a component. -->
  <xsl:template name="findings">
    <td><xsl:apply-templates select="generalState/label"/></td>
    <xsl:if test="$shows-localization">
      <td><xsl:apply-templates select="localization[not(code = 'BT')]/label"/></td>
    </xsl:if>
    <td><xsl:apply-templates select="visitComments/visitComment[type = 'N']/comment" mode="paragraph"/></td>
  </xsl:template>
</xsl:stylesheet>
